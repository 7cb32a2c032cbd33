using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

// The way in: the program hands over what the window reports, and each frame begins by taking it.
public static partial class Input
{
    private static readonly List<InputEvent> Waiting = [];
    private static readonly List<InputEvent> Taken = [];

    /// <summary>The device's name for each finger on the screen.</summary>
    private static readonly List<int?> Fingers = [];

    /// <summary>What happened since the last frame, in its order.</summary>
    internal static ReadOnlySpan<InputEvent> Events => CollectionsMarshal.AsSpan(Taken);

    /// <summary>Set while something wants text: the program then turns the window's input method on.</summary>
    internal static bool WantsText { get; set; }

    /// <summary>Where the text goes, so that an input method can show its list beside it; in screen pixels.</summary>
    internal static Rect TextPlace { get; set; }

    /// <summary>Takes one event; it shows from the next frame on.</summary>
    internal static void Feed(in InputEvent happened) => Waiting.Add(happened);

    internal static void BeginFrame()
    {
        frame++;
        Taken.Clear();
        PointerDelta = Wheel = Vector2.Zero;
        for (var i = TouchList.Count - 1; i >= 0; i--)
        {
            var touch = TouchList[i];
            if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
            {
                TouchList.RemoveAt(i);
                Fingers[touch.Finger] = null;
            }
            else
                TouchList[i] = touch with { Phase = TouchPhase.Stationary, Delta = Vector2.Zero };
        }

        var count = Waiting.Count;
        for (var i = 0; i < count; i++)
        {
            var happened = Waiting[i];
            if (MustWait(happened, count))
            {
                Waiting.Add(happened);
                continue;
            }
            var seen = happened.Kind is InputKind.TouchDown or InputKind.TouchMove or InputKind.TouchUp or InputKind.TouchCancel
                ? happened with { Finger = NumberOf(happened) }
                : happened;
            Take(seen);
            Taken.Add(seen);
        }
        Waiting.RemoveRange(0, count);
    }

    /// <summary>Forgets all keys and fingers, as at the start of the program.</summary>
    internal static void Reset()
    {
        Waiting.Clear();
        Taken.Clear();
        TouchList.Clear();
        Fingers.Clear();
        Array.Clear(KeysHeld);
        Array.Clear(ButtonsHeld);
        PointerPosition = PointerDelta = Wheel = Vector2.Zero;
        Composition = "";
        frame++;
    }

    private static void Take(in InputEvent happened)
    {
        switch (happened.Kind)
        {
            case InputKind.KeyDown when IsKey(happened.Key):
                if (!KeysHeld[(int)happened.Key])
                    KeysDownAt[(int)happened.Key] = frame;
                KeysHeld[(int)happened.Key] = true;
                break;
            case InputKind.KeyUp when IsKey(happened.Key):
                Release(KeysHeld, KeysUpAt, (int)happened.Key);
                break;
            case InputKind.Text:
                Composition = "";
                break;
            case InputKind.Composition:
                Composition = happened.Text ?? "";
                break;
            case InputKind.PointerMove:
                MovePointer(happened.Position);
                break;
            case InputKind.ButtonDown:
                MovePointer(happened.Position);
                ButtonsHeld[(int)happened.Button] = true;
                ButtonsDownAt[(int)happened.Button] = frame;
                break;
            case InputKind.ButtonUp:
                MovePointer(happened.Position);
                Release(ButtonsHeld, ButtonsUpAt, (int)happened.Button);
                break;
            case InputKind.Wheel:
                Wheel += happened.Wheel;
                break;
            case InputKind.TouchDown:
                TouchList.Add(new Touch(happened.Finger, TouchPhase.Began, happened.Position, Vector2.Zero));
                break;
            case InputKind.TouchMove:
                MoveTouch(happened, TouchPhase.Moved);
                break;
            case InputKind.TouchUp:
                MoveTouch(happened, TouchPhase.Ended);
                break;
            case InputKind.TouchCancel:
                MoveTouch(happened, TouchPhase.Canceled);
                break;
            case InputKind.FocusLost:
                LoseFocus();
                break;
        }
    }

    private static void MovePointer(Vector2 position)
    {
        PointerDelta += position - PointerPosition;
        PointerPosition = position;
    }

    private static void MoveTouch(in InputEvent happened, TouchPhase phase)
    {
        var index = IndexOf(happened.Finger);
        if (index < 0)
            return;
        var touch = TouchList[index];
        var shown = phase == TouchPhase.Moved && touch.Phase == TouchPhase.Began ? TouchPhase.Began : phase;
        TouchList[index] = new Touch(touch.Finger, shown, happened.Position, touch.Delta + happened.Position - touch.Position);
    }

    // A tap can be shorter than a frame, yet everybody who looks once a frame must see its beginning. What the finger does
    // after it waits too.
    private static bool MustWait(in InputEvent happened, int held)
    {
        if (happened.Kind is not (InputKind.TouchDown or InputKind.TouchMove or InputKind.TouchUp or InputKind.TouchCancel))
            return false;
        for (; held < Waiting.Count; held++)
        {
            if (Waiting[held].Finger == happened.Finger)
                return true;
        }
        return happened.Kind is InputKind.TouchUp or InputKind.TouchCancel
            && IndexOf(Fingers.IndexOf(happened.Finger)) is >= 0 and var index && TouchList[index].Phase == TouchPhase.Began;
    }

    /// <summary>Devices number touches as they like; ours are the lowest numbers that are free.</summary>
    private static int NumberOf(in InputEvent happened)
    {
        if (happened.Kind != InputKind.TouchDown)
            return Fingers.IndexOf(happened.Finger);
        var free = Fingers.IndexOf(null);
        if (free < 0)
        {
            free = Fingers.Count;
            Fingers.Add(null);
        }
        Fingers[free] = happened.Finger;
        return free;
    }

    private static int IndexOf(int finger)
    {
        for (var i = 0; i < TouchList.Count; i++)
        {
            if (TouchList[i].Finger == finger)
                return i;
        }
        return -1;
    }

    // Their releases go to another window.
    private static void LoseFocus()
    {
        Composition = "";
        for (var i = 0; i < KeyCount; i++)
            Release(KeysHeld, KeysUpAt, i);
    }

    private static void Release(bool[] held, long[] upAt, int index)
    {
        if (!held[index])
            return;
        held[index] = false;
        upAt[index] = frame;
    }
}
