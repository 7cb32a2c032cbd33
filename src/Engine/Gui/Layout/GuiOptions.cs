namespace Engine;

/// <summary>Size constraints of a laid-out control. What isn't set comes from its content and style.</summary>
/// <param name="Width">A fixed width.</param>
/// <param name="Height">A fixed height.</param>
public readonly record struct GuiOptions(float? Width = null, float? Height = null)
{
    public float? MinWidth { get; init; }

    public float? MaxWidth { get; init; }

    public float? MinHeight { get; init; }

    public float? MaxHeight { get; init; }

    /// <summary>Whether the control takes spare width.</summary>
    public bool? ExpandWidth { get; init; }

    /// <summary>Whether the control takes spare height.</summary>
    public bool? ExpandHeight { get; init; }
}
