using System.Numerics;

namespace Engine;

/// <summary>The state that a window, area, scroll view or layout group sets for the controls inside it.</summary>
internal record struct GuiRegion
{
    /// <summary>Added to the coordinates of controls before the matrix applies.</summary>
    public Vector2 Origin { get; set; }

    /// <summary>The visible area, in screen pixels.</summary>
    public Rect Clip { get; set; }

    /// <summary>The group that laid-out controls are added to.</summary>
    public GuiLayoutNode Group { get; set; }

    /// <summary>The enclosing window; null outside all windows.</summary>
    public GuiWindow? Window { get; set; }

    /// <summary>The draw order: 0 outside windows, and higher for each later window.</summary>
    public int Layer { get; set; }
}
