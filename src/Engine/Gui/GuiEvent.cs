using System.Numerics;

namespace Engine;

/// <summary>The reasons for a pass of the immediate GUI.</summary>
public enum GuiEventKind { Repaint, PointerDown, PointerUp, Wheel, KeyDown, KeyUp, PointerDrag, Text }

/// <summary>The event of the current GUI pass. There is one pass for each input event and at least one a frame to repaint.</summary>
/// <param name="Kind">What happened.</param>
/// <param name="Key">The key, for key events.</param>
/// <param name="Pointer">The pointer position, in screen pixels from the upper left.</param>
public readonly record struct GuiEvent(GuiEventKind Kind, Key Key, Vector2 Pointer)
{
    /// <summary>The notches of a wheel event: x right, y away from the user.</summary>
    public Vector2 Wheel { get; init; }

    /// <summary>The characters of a text event.</summary>
    public string? Text { get; init; }

    public bool Shift { get; init; }

    public bool Control { get; init; }
}
