namespace Generator;

/// <summary>One of the horizontal strips that a figure's texture is divided into.</summary>
public readonly record struct Band(int Index, int Count)
{
    /// <summary>The fraction of a strip at each edge that no vertex reaches, so that mip maps don't bleed.</summary>
    private const float Margin = 0.06f;

    public static readonly Band Whole = new(0, 1);

    public Vector2 Map(float u, float v) => new(u, (Index + Margin + v * (1f - 2f * Margin)) / Count);

    /// <summary>Paints a texture with one function for each band, from the bottom up; each gets u and v from 0 to 1.</summary>
    public static void Paint(string path, int width, int height, params Func<float, float, Color>[] painters) => ImageFiles.Save(path, width, height, (x, y) =>
    {
        var position = (y + 0.5f) / height * painters.Length;
        return painters[(int)position]((x + 0.5f) / width, Math.Clamp((position % 1f - Margin) / (1f - 2f * Margin), 0f, 1f));
    });
}
