using System.Numerics;

namespace Engine;

internal enum InputKind
{
    KeyDown, KeyUp, Text, Composition,
    PointerMove, ButtonDown, ButtonUp, ButtonCancel, Wheel,
    TouchDown, TouchMove, TouchUp, TouchCancel,
    FocusLost,
}

/// <summary>A keyboard, mouse or touch event. Positions are screen pixels from the lower left.</summary>
internal readonly record struct InputEvent(InputKind Kind)
{
    public Key Key { get; init; }

    /// <summary>
    /// What the key means to texts and shortcuts, if that isn't what its place says: with Ctrl the letter that the player's keyboard layout
    /// has there, and on the number pad without NumLock an arrow, Home, End or Delete.
    /// </summary>
    public Key Meaning { get; init; }

    /// <summary>Whether the key was already held and the keyboard repeats it.</summary>
    public bool IsRepeat { get; init; }

    /// <summary>Whether Shift was held at the time of the event; it may have been released by the end of the frame.</summary>
    public bool WithShift { get; init; }

    /// <summary>Whether Ctrl was held at the time of the event.</summary>
    public bool WithControl { get; init; }

    /// <summary>Text that was typed, or that an input method is still composing.</summary>
    public string? Text { get; init; }

    public PointerButton Button { get; init; }

    public Vector2 Position { get; init; }

    /// <summary>Notches of the wheel: x right, y away from the user.</summary>
    public Vector2 Wheel { get; init; }

    public int Finger { get; init; }
}
