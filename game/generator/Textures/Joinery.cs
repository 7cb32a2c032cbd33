namespace Generator;

/// <summary>Surfaces that builders finish by hand: planed wood, plaster, lantern paper.</summary>
public static class Joinery
{
    /// <summary>Pale wood, to be tinted by the colours of a model; its grain runs to the right; 1 metre.</summary>
    public static Surface Wood() => new Surface(512, 1f, at =>
    {
        var bend = Noise.Fractal(at, 2, 3, 3, 81) * 0.035f;
        var across = at + new Vector2(0f, bend);
        var rings = Noise.Fractal(across, 1, 22, 3, 82);
        var fibre = Noise.Fractal(across, 6, 128, 2, 83);
        var crack = Paint.Ramp(0.05f, 0f, MathF.Abs(Noise.Smooth(across, 2, 11, 84))) * Paint.Ramp(0f, 0.4f, Noise.Smooth(at, 3, 6, 85));
        var color = Paint.Hex(0xB5ADA3).Lit(1f + 0.13f * rings + 0.10f * fibre - 0.25f * crack + 0.08f * Noise.Fractal(at, 3, 3, 86));
        return new Texel(color, rings * 0.0016f + fibre * 0.0007f - crack * 0.004f);
    });

    /// <summary>A lime-washed wall from its foot to its coping, with rain streaks, damp and fallen plaster; 3 metres.</summary>
    public static Surface Plaster()
    {
        const float metres = 3f;
        return new Surface(1024, metres, at =>
        {
            var rough = Noise.Fractal(at, 12, 5, 91);
            var clouds = Noise.Fractal(at, 3, 4, 92);
            var streaks = Noise.Fractal(at, 36, 2, 3, 93);
            var foot = Paint.Ramp(0.32f, 0.02f, at.Y + 0.07f * clouds + 0.03f * rough);
            var top = Paint.Ramp(0.6f, 1f, at.Y + 0.12f * streaks);

            var lime = Paint.Hex(0xBCB4A6).Lit(1f + 0.05f * clouds + 0.035f * rough)
                .Blend(Paint.Hex(0x8C8779), 0.55f * top * Paint.Ramp(-0.25f, 0.5f, streaks))
                .Blend(Paint.Hex(0x7B7A62), 0.75f * foot * (0.7f + 0.3f * rough));

            // Plaster falls where damp rises.
            var hole = Noise.Fractal(at, 5, 5, 94) - 0.84f + 0.3f * Paint.Ramp(0.5f, 0.05f, at.Y);
            var bare = Paint.Ramp(0f, 0.025f, hole);
            var (brick, joint) = Brick(at * metres);
            var color = lime.Lit(1f - 0.35f * Paint.Ramp(-0.05f, 0f, hole) * (1f - bare)).Blend(brick.Lit(1f + 0.2f * rough), bare);
            return new Texel(color, rough * 0.003f * (1f - bare) - bare * (0.012f + joint * 0.008f));
        }).Weather(0.02f, 0.05f);
    }

    /// <summary>Oiled paper over bamboo hoops, lit from inside: bright in the middle, dim at the rims. Once around, foot to top.</summary>
    public static Surface LanternPaper() => new(512, 1f, at =>
    {
        var fibres = Noise.Fractal(at, 24, 10, 3, 101);
        var hoop = Paint.Ramp(0.10f, 0.02f, MathF.Abs(at.Y * 12f - MathF.Round(at.Y * 12f)));
        var middle = 1f - MathF.Pow(MathF.Abs(at.Y * 2f - 0.9f), 2.2f) * 0.75f;
        var light = Math.Clamp(middle, 0.12f, 1f) * (1f + 0.10f * fibres) * (1f - 0.45f * hoop);
        return new Texel(Paint.Hex(0xFFF4E2).Lit(light), 0f);
    });

    private static (Color Color, float Joint) Brick(Vector2 metres)
    {
        const float length = 0.25f, height = 0.075f;
        var row = (int)(metres.Y / height);
        var along = metres.X / length + (row & 1) * 0.5f;
        var brick = (int)along;
        var border = MathF.Min(MathF.Min(along - brick, brick + 1 - along) * length, MathF.Min(metres.Y / height - row, row + 1 - metres.Y / height) * height);
        var joint = Paint.Ramp(0.009f, 0.004f, border);
        var color = Paint.Hex(0x77706A).Blend(Paint.Hex(0x8A6D5C), Noise.Random(brick % 12, row, 96));
        return (color.Blend(Paint.Hex(0xA39C8E), joint * 0.8f), joint);
    }
}
