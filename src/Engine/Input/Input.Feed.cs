using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

// The event queue: the window's events are fed in as they arrive and applied at the start of the next frame.
public static partial class Input
{
    private static readonly List<InputEvent> Pending = [];
    private static readonly List<InputEvent> Current = [];
    private static readonly List<InputEvent> Withheld = [];

    /// <summary>The device's touch id for each finger index.</summary>
    private static readonly List<int?> Fingers = [];

    /// <summary>The input events since the last frame, in order.</summary>
    internal static ReadOnlySpan<InputEvent> Events => CollectionsMarshal.AsSpan(Current);

    /// <summary>Whether the events of this frame go to <see cref="Gui.Modal"/> instead of the game.</summary>
    internal static bool IsModal { get; private set; }

    /// <summary>The events that the immediate GUI gets.</summary>
    internal static ReadOnlySpan<InputEvent> GuiEvents => CollectionsMarshal.AsSpan(IsModal ? Withheld : Current);

    /// <summary>Queues an event, which takes effect in the next frame.</summary>
    internal static void Feed(in InputEvent inputEvent) => Pending.Add(inputEvent);

    internal static void BeginFrame()
    {
        frame++;
        Current.Clear();
        Withheld.Clear();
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

        IsModal = Gui.Modal is not null;
        if (IsModal)
        {
            Interrupt();
            Withhold();
            return;
        }
        var count = Pending.Count;
        for (var i = 0; i < count; i++)
        {
            var inputEvent = Pending[i];
            // The key was pressed while something else had the input.
            if (inputEvent.IsRepeat && !IsHeld(inputEvent.Key))
                continue;
            if (MustDefer(inputEvent, count))
            {
                Pending.Add(inputEvent);
                continue;
            }
            Deliver(inputEvent.Kind is InputKind.TouchDown or InputKind.TouchMove or InputKind.TouchUp or InputKind.TouchCancel
                ? inputEvent with { Finger = FingerIndexOf(inputEvent) }
                : inputEvent);
        }
        Pending.RemoveRange(0, count);
    }

    /// <summary>Releases all keys and touches, as at the start of the program.</summary>
    internal static void Reset()
    {
        Pending.Clear();
        Current.Clear();
        Withheld.Clear();
        IsModal = false;
        TouchList.Clear();
        Fingers.Clear();
        Array.Clear(KeysHeld);
        Array.Clear(KeysUpAt);
        Array.Clear(ButtonsHeld);
        PointerPosition = PointerDelta = Wheel = Vector2.Zero;
        TextInput.Current?.Composition = "";
        frame++;
    }

    private static void Deliver(in InputEvent inputEvent)
    {
        // The release of a held button may go to another window, too.
        if (inputEvent.Kind == InputKind.FocusLost)
            CancelButtons();
        Apply(inputEvent);
        var key = inputEvent.Meaning != Key.None ? inputEvent.Meaning : inputEvent.Key;
        Current.Add(inputEvent with { Key = key, WithShift = IsShiftDown, WithControl = IsControlDown });
    }

    /// <summary>Ends whatever is held, so that the game neither runs on nor drags or clicks anything.</summary>
    private static void Interrupt()
    {
        CancelButtons();
        for (var i = 0; i < TouchList.Count; i++)
            Deliver(new InputEvent(InputKind.TouchCancel) { Finger = TouchList[i].Finger, Position = TouchList[i].Position });
        if (TextInput.Current is { Composition.Length: > 0 } || Array.IndexOf(KeysHeld, true) >= 0)
            Deliver(new InputEvent(InputKind.FocusLost));
    }

    private static void CancelButtons()
    {
        for (var button = PointerButton.Left; (int)button < ButtonsHeld.Length; button++)
        {
            if (IsDown(button))
                Deliver(new InputEvent(InputKind.ButtonCancel) { Button = button, Position = PointerPosition });
        }
    }

    /// <summary>Keeps the events for the modal GUI, to which a finger is a mouse. A key that was held before presses nothing in it.</summary>
    private static void Withhold()
    {
        foreach (var inputEvent in Pending)
        {
            if (inputEvent.IsRepeat)
                continue;
            var seen = inputEvent.Kind switch
            {
                InputKind.TouchDown => inputEvent with { Kind = InputKind.ButtonDown, Finger = 0 },
                InputKind.TouchMove => inputEvent with { Kind = InputKind.PointerMove, Finger = 0 },
                InputKind.TouchUp => inputEvent with { Kind = InputKind.ButtonUp, Finger = 0 },
                _ => inputEvent,
            };
            if (seen.Kind is InputKind.PointerMove or InputKind.ButtonDown or InputKind.ButtonUp)
                PointerPosition = seen.Position;
            Withheld.Add(seen);
        }
        Pending.Clear();
    }

    private static void Apply(in InputEvent inputEvent)
    {
        switch (inputEvent.Kind)
        {
            case InputKind.KeyDown when IsKey(inputEvent.Key):
                if (!KeysHeld[(int)inputEvent.Key])
                    KeysDownAt[(int)inputEvent.Key] = frame;
                KeysHeld[(int)inputEvent.Key] = true;
                KeysUpAt[(int)inputEvent.Key] = Math.Min(KeysUpAt[(int)inputEvent.Key], frame);
                break;
            case InputKind.KeyUp when IsKey(inputEvent.Key):
                ReleaseKey((int)inputEvent.Key);
                break;
            case InputKind.Text:
                TextInput.Current?.Composition = "";
                break;
            case InputKind.Composition:
                TextInput.Current?.Composition = inputEvent.Text ?? "";
                break;
            case InputKind.PointerMove:
                MovePointer(inputEvent.Position);
                break;
            case InputKind.ButtonDown:
                MovePointer(inputEvent.Position);
                ButtonsHeld[(int)inputEvent.Button] = true;
                ButtonsDownAt[(int)inputEvent.Button] = frame;
                break;
            case InputKind.ButtonUp:
                MovePointer(inputEvent.Position);
                Release(ButtonsHeld, ButtonsUpAt, (int)inputEvent.Button);
                break;
            case InputKind.ButtonCancel:
                Release(ButtonsHeld, ButtonsUpAt, (int)inputEvent.Button);
                break;
            case InputKind.Wheel:
                Wheel += inputEvent.Wheel;
                break;
            case InputKind.TouchDown:
                TouchList.Add(new Touch(inputEvent.Finger, TouchPhase.Began, inputEvent.Position, Vector2.Zero));
                break;
            case InputKind.TouchMove:
                MoveTouch(inputEvent, TouchPhase.Moved);
                break;
            case InputKind.TouchUp:
                MoveTouch(inputEvent, TouchPhase.Ended);
                break;
            case InputKind.TouchCancel:
                MoveTouch(inputEvent, TouchPhase.Canceled);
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

    private static void MoveTouch(in InputEvent inputEvent, TouchPhase phase)
    {
        var index = IndexOf(inputEvent.Finger);
        if (index < 0)
            return;
        var touch = TouchList[index];
        var shown = phase == TouchPhase.Moved && touch.Phase == TouchPhase.Began ? TouchPhase.Began : phase;
        TouchList[index] = new Touch(touch.Finger, shown, inputEvent.Position, touch.Delta + inputEvent.Position - touch.Position);
    }

    // A tap can be shorter than a frame, yet code that polls once a frame must see it begin. That finger's later
    // events are deferred too.
    private static bool MustDefer(in InputEvent inputEvent, int held)
    {
        if (inputEvent.Kind is not (InputKind.TouchDown or InputKind.TouchMove or InputKind.TouchUp or InputKind.TouchCancel))
            return false;
        for (; held < Pending.Count; held++)
        {
            if (Pending[held].Finger == inputEvent.Finger)
                return true;
        }
        return inputEvent.Kind is InputKind.TouchUp or InputKind.TouchCancel
            && IndexOf(Fingers.IndexOf(inputEvent.Finger)) is >= 0 and var index && TouchList[index].Phase == TouchPhase.Began;
    }

    /// <summary>Maps the device's arbitrary touch id to the lowest free finger index.</summary>
    private static int FingerIndexOf(in InputEvent inputEvent)
    {
        if (inputEvent.Kind != InputKind.TouchDown)
            return Fingers.IndexOf(inputEvent.Finger);
        var free = Fingers.IndexOf(null);
        if (free < 0)
        {
            free = Fingers.Count;
            Fingers.Add(null);
        }
        Fingers[free] = inputEvent.Finger;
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

    // The key-up events of held keys go to another window, so release them here.
    private static void LoseFocus()
    {
        TextInput.Current?.Composition = "";
        for (var i = 0; i < KeyCount; i++)
            ReleaseKey(i);
    }

    // Code that polls once a frame must see the key down first, as with touches.
    private static void ReleaseKey(int key)
    {
        Release(KeysHeld, KeysUpAt, key);
        if (KeysDownAt[key] == frame)
            KeysUpAt[key] = frame + 1;
    }

    private static void Release(bool[] held, long[] upAt, int index)
    {
        if (!held[index])
            return;
        held[index] = false;
        upAt[index] = frame;
    }
}
