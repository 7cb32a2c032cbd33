/*
 * Paints natural surfaces as functions of a point, which Surface runs for each pixel. Paint.Ramp
 * turns layers of noise into masks, and these mix the colours and shape the heights. Bark, Moss
 * and Granite then pass through Weather, which darkens hollows by the finished heights, so
 * changing a height there changes the colour too.
 */
namespace Generator;

/// <summary>Surfaces that grew or were left as found: bark, moss, granite, water.</summary>
public static class Nature
{
    /// <summary>Plates of bark with deep cracks along the trunk, which runs up; 1 metre.</summary>
    public static Surface Bark() => new Surface(512, 1f, at =>
    {
        var warp = new Vector2(Noise.Fractal(at, 6, 3, 41) * 0.03f, Noise.Fractal(at, 6, 3, 42) * 0.05f);
        // With fewer rows than columns the noise is stretched upwards, along the trunk. The value
        // peaks at 1 where the noise crosses zero, and those lines become the cracks.
        var ridge = 1f - MathF.Abs(Noise.Fractal(at + warp, 9, 3, 3, 43)) * 1.7f;
        // The larger bound comes first, so this is 0 in a crack (noise within 0.03 of zero) and 1
        // on a plate (beyond about 0.38).
        var plate = Paint.Ramp(0.95f, 0.35f, ridge);
        var grain = Noise.Fractal(at, 64, 16, 3, 45);
        var color = Paint.Hex(0x4A3B30).Blend(Paint.Hex(0x8A7666), plate).Lit(1f + 0.25f * grain)
            .Blend(Paint.Hex(0x66704C), 0.5f * Paint.Ramp(0.2f, 0.8f, Noise.Fractal(at, 4, 4, 46)));
        return new Texel(color, plate * 0.02f + grain * 0.002f);
    }).Weather(0.02f, 0.05f);

    /// <summary>Cushions of moss with some bare soil and fallen needles; 2 metres.</summary>
    public static Surface Moss() => new Surface(512, 2f, at =>
    {
        var warp = new Vector2(Noise.Fractal(at, 16, 2, 51), Noise.Fractal(at, 16, 2, 52)) * 0.015f;
        var (id, border) = Noise.Cell(at + warp, 13, 53);
        var cushion = MathF.Sqrt(Math.Clamp(border * 1.8f, 0f, 1f));
        var grain = Noise.Fractal(at, 96, 2, 54);
        var soil = Paint.Ramp(0.15f, 0.55f, Noise.Fractal(at, 4, 4, 55));
        var green = Paint.Hex(0x4C5A2C).Blend(Paint.Hex(0x74793E), id).Lit((0.6f + 0.45f * cushion) * (1f + 0.35f * grain));
        var brown = Paint.Hex(0x5A4A36).Lit(1f + 0.5f * grain);
        // Soil flattens the cushions but keeps the grain, so bare patches lie low without being
        // smooth.
        var height = (1f - soil) * (cushion * 0.03f + id * 0.01f) + grain * 0.004f;
        return new Texel(green.Blend(brown, soil * 0.85f), height);
    }).Weather(0.03f, 0.08f);

    /// <summary>Rough granite with lichen; 1.5 metres.</summary>
    public static Surface Granite() => new Surface(512, 1.5f, at =>
    {
        var rough = Noise.Fractal(at, 7, 5, 61);
        var grain = Noise.Fractal(at, 100, 2, 62);
        var lichen = Paint.Ramp(0.3f, 0.55f, Noise.Fractal(at, 6, 5, 63));
        // The same noise drives colour and height, so raised stone leans to the second, paler
        // colour.
        var color = Paint.Hex(0x8B8984).Blend(Paint.Hex(0xA09A8C), 0.5f + 0.6f * rough)
            .Lit(1f + 0.16f * grain)
            .Blend(Paint.Hex(0x6F7651).Lit(1f + 0.3f * grain), lichen * 0.65f);
        return new Texel(color, rough * 0.008f + grain * 0.001f);
    }).Weather(0.014f, 0.06f);

    /// <summary>Small ripples, for their normals alone; 2 metres.</summary>
    public static Surface Water() => new(512, 2f, at =>
    {
        var warp = new Vector2(Noise.Smooth(at, 3, 71), Noise.Smooth(at, 3, 72)) * 0.05f;
        // The colour is only a filler, as TextureFiles saves just the normals. Nine rows to five
        // columns make ripples longer from left to right.
        return new Texel(Color.White, Noise.Fractal(at + warp, 5, 9, 3, 73) * 0.007f);
    });

    /// <summary>Streaks and puffs of cloud, as thickness.</summary>
    public static Surface Clouds() => new(512, 1f, at =>
    {
        var warp = new Vector2(Noise.Fractal(at, 3, 3, 74), Noise.Fractal(at, 3, 3, 75)) * 0.06f;
        // Noise of 0 gives a middle grey of 0.5; the height stays 0 because only the colour is
        // saved.
        return new Texel(Color.White.Lit(0.5f + 0.42f * Noise.Fractal(at + warp, 4, 6, 76)), 0f);
    });
}
