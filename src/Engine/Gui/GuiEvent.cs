using System.Numerics;

namespace Engine;

public enum GuiEventKind { Repaint, PointerDown, PointerUp, Wheel, KeyDown, KeyUp }

/// <summary>Why the GUI callbacks run at the moment: once for each thing that the user did, and once to draw.</summary>
/// <param name="Kind">What happened.</param>
/// <param name="Key">The key, for key events.</param>
/// <param name="Pointer">Where the pointer is, in screen pixels from the upper left.</param>
public readonly record struct GuiEvent(GuiEventKind Kind, Key Key, Vector2 Pointer);
