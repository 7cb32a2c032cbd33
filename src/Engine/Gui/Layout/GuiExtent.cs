namespace Engine;

/// <summary>The sizes that a layout node accepts along one axis.</summary>
/// <param name="Min">The size down to which it shrinks when there is too little room.</param>
/// <param name="Preferred">The size of its content.</param>
/// <param name="Max">The size up to which it expands.</param>
/// <param name="Expands">Whether it takes spare room.</param>
internal readonly record struct GuiExtent(float Min, float Preferred, float Max, bool Expands)
{
    public static GuiExtent Fixed(float size) => new(size, size, size, false);

    public GuiExtent Constrained(float? size, float? min, float? max, bool? expands)
    {
        if (size is { } fixedSize)
            return Fixed(GuiContext.Sanitize(fixedSize));
        var highest = GuiContext.Sanitize(max ?? Max);
        var lowest = MathF.Min(GuiContext.Sanitize(min ?? Min), highest);
        return new GuiExtent(lowest, Math.Clamp(Preferred, lowest, highest), highest, expands ?? Expands);
    }

    /// <summary>The size that the node takes across its group's axis.</summary>
    public float Fit(float room) => Math.Clamp(room, Min, Expands ? Max : Preferred);
}
