using System.Numerics;

namespace Engine;

/// <summary>What is remembered of a window between passes.</summary>
internal sealed class GuiWindow
{
    public GuiLayoutNode Root { get; } = new();

    /// <summary>Where it was last drawn, in screen pixels.</summary>
    public Rect ScreenRect { get; set; }

    /// <summary>How far its handle was dragged in the current pass.</summary>
    public Vector2 Drag { get; set; }
}
