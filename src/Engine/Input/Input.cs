using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The state of keyboard, mouse and touches, which is constant during a frame.</summary>
[ScriptType("Engine.Input")]
public static partial class Input
{
    private const int KeyCount = 256;

    private static readonly bool[] KeysHeld = new bool[KeyCount];
    private static readonly long[] KeysDownAt = new long[KeyCount];
    private static readonly long[] KeysUpAt = new long[KeyCount];
    private static readonly bool[] ButtonsHeld = new bool[3];
    private static readonly long[] ButtonsDownAt = new long[3];
    private static readonly long[] ButtonsUpAt = new long[3];
    private static readonly List<Touch> TouchList = [];

    private static long frame = 1;

    /// <summary>Whether a text field gets what is typed.</summary>
    public static bool IsTyping => TextInput.Current is not null;

    /// <summary>Where the mouse is, in screen pixels from the lower left.</summary>
    [ScriptMember]
    public static Vector2 PointerPosition { get; private set; }

    /// <summary>How far the mouse moved this frame.</summary>
    [ScriptMember]
    public static Vector2 PointerDelta { get; private set; }

    /// <summary>How far the wheel turned this frame, in notches: x right, y away from the user.</summary>
    [ScriptMember]
    public static Vector2 Wheel { get; private set; }

    /// <summary>The active touches, oldest first.</summary>
    public static ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(TouchList);

    [ScriptMember]
    public static int TouchCount => TouchList.Count;

    [ScriptMember]
    public static Touch GetTouch(int index) => TouchList[index];

    /// <summary>Whether the key is down, also in the frame of a tap that was shorter than it; its release is seen in the next one.</summary>
    [ScriptMember]
    public static bool IsDown(Key key) => IsHeld(key) || WentDown(key);

    /// <summary>Whether the key was pressed this frame; repeats don't count.</summary>
    [ScriptMember]
    public static bool WentDown(Key key) => IsKey(key) && KeysDownAt[(int)key] == frame;

    [ScriptMember]
    public static bool WentUp(Key key) => IsKey(key) && KeysUpAt[(int)key] == frame;

    [ScriptMember("IsButtonDown")]
    public static bool IsDown(PointerButton button) => IsButton(button) && ButtonsHeld[(int)button];

    [ScriptMember("ButtonWentDown")]
    public static bool WentDown(PointerButton button) => IsButton(button) && ButtonsDownAt[(int)button] == frame;

    [ScriptMember("ButtonWentUp")]
    public static bool WentUp(PointerButton button) => IsButton(button) && ButtonsUpAt[(int)button] == frame;

    internal static bool IsShiftDown => IsHeld(Key.LeftShift) || IsHeld(Key.RightShift);

    internal static bool IsControlDown => IsHeld(Key.LeftControl) || IsHeld(Key.RightControl);

    /// <summary>Whether the key is down after the events that have been applied so far.</summary>
    private static bool IsHeld(Key key) => IsKey(key) && KeysHeld[(int)key];

    private static bool IsButton(PointerButton button) => (uint)button < (uint)ButtonsHeld.Length;

    private static bool IsKey(Key key) => (uint)key < KeyCount;
}
