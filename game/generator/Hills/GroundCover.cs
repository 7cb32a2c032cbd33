namespace Generator;

/// <summary>The four ground textures of the hills, and the models and the atlas of what grows on them.</summary>
public static class GroundCover
{
    private const int TextureSize = 512;
    private const float TextureMetres = 6f;
    private const int TuftPixels = 256;

    /// <summary>The triangle that a tuft's picture lies in, in fractions of its size.</summary>
    private const float LeftCorner = -0.12f, RightCorner = 1.2f;

    private static readonly Vector2 TopCorner = new(0.46f, 1.1f);

    public static Surface Meadow() => Turf(Paint.Hex(0x5C7F2A), Paint.Hex(0x84A43C), seed: 101);

    public static Surface DryGrass() => Turf(Paint.Hex(0x7E9036), Paint.Hex(0xA4A84A), seed: 111);

    public static Surface Path() => new Surface(TextureSize, TextureMetres, at =>
    {
        var (id, border) = Noise.Cell(at, 70, 121);
        var pebble = id > 0.86f ? Paint.Ramp(0.1f, 0.3f, border) : 0f;
        var ruts = Noise.Fractal(at, 9, 5, 122);
        var soil = Paint.Hex(0x93794F).Blend(Paint.Hex(0xAE966B), 0.5f + 0.6f * ruts).Lit(1f + 0.1f * Noise.Fractal(at, 128, 2, 123));
        return new Texel(soil.Blend(Paint.Hex(0xB5AC9A), pebble * 0.8f), pebble * 0.012f + ruts * 0.015f);
    }).Weather(0.04f, 0.12f);

    public static Surface Rock() => new Surface(TextureSize, 24f, at =>
    {
        var warp = new Vector2(Noise.Fractal(at, 6, 3, 131), Noise.Fractal(at, 6, 3, 132)) * 0.04f;
        var (id, border) = Noise.Cell(at + warp, 5, 133);
        var rough = Noise.Fractal(at, 12, 5, 134);
        var color = Paint.Hex(0x68675E).Blend(Paint.Hex(0x7F7868), id).Lit(1f + 0.2f * rough)
            .Blend(Paint.Hex(0x566B34), Paint.Ramp(0.1f, 0.6f, Noise.Fractal(at, 4, 5, 135)));
        return new Texel(color, 0.12f * Paint.Ramp(0f, 0.1f, border) + 0.2f * rough);
    }).Weather(0.4f, 1f);

    /// <summary>Writes the pictures of a tuft of short grass and one of tall grass with pale plumes.</summary>
    public static void SaveTufts(string folder)
    {
        var random = new Random(4);
        SaveTuft(System.IO.Path.Join(folder, "short-grass.png"), Blades(random, 46, 0.013f), isTall: false);
        SaveTuft(System.IO.Path.Join(folder, "tall-grass.png"), Blades(random, 17, 0.008f), isTall: true);
    }

    /// <summary>
    /// Crossed cards that are lit like the ground below them. Each is a single triangle around its picture, which takes half the work of
    /// a square.
    /// </summary>
    /// <param name="name">The model's name.</param>
    /// <param name="finish">Its material.</param>
    /// <param name="width">The width of a card.</param>
    /// <param name="height">The height of a card.</param>
    /// <param name="reaches">For each card, from how far it is seen: a fraction of the distance at which tufts shrink away.</param>
    public static Model Tuft(string name, string finish, float width, float height, params ReadOnlySpan<float> reaches)
    {
        var model = new Model(name) { Finish = new Finish(finish) };
        for (var card = 0; card < reaches.Length; card++)
        {
            var (sin, cos) = MathF.SinCos(card * MathF.Tau / 3f);
            var (along, outwards) = (new Vector3(cos, 0f, sin), new Vector3(-sin, 0f, cos));
            var foot = outwards * 0.08f - Vector3.UnitY * 0.05f;
            model.Tint = Color.White with { A = reaches[card] };
            model.Begin().Face(At(LeftCorner, 0f), At(TopCorner.X, TopCorner.Y), At(RightCorner, 0f));

            Corner At(float u, float v) =>
                new(foot + along * (width * (u - 0.5f)) + (Vector3.UnitY + outwards * 0.3f) * (height * v), new Vector2(u, v)) { Normal = Vector3.UnitY };
        }
        return model;
    }

    private static Surface Turf(Color dark, Color light, int seed) => new(TextureSize, TextureMetres, at =>
    {
        var blades = Noise.Fractal(at, 110, 2, seed);
        var clumps = Noise.Fractal(at, 18, 3, seed + 1);
        return new Texel(dark.Blend(light, 0.5f + 0.45f * clumps).Lit(1f + 0.2f * blades), 0f);
    });

    private static void SaveTuft(string path, Blade[] blades, bool isTall) => ImageFiles.Save(path, TuftPixels, TuftPixels, (x, y) =>
    {
        var at = new Vector2(x + 0.5f, y + 0.5f) / TuftPixels;
        var (root, tip) = (Paint.Hex(0x4B6925), Paint.Hex(isTall ? 0xB4AE5Cu : 0x88A648u));

        // Transparent texels have the colour of the blades beside them, or mip levels would darken the edges.
        var color = root.Blend(tip, at.Y) with { A = 0f };
        foreach (var blade in blades)
        {
            var along = at.Y / blade.Length;
            var plume = isTall && blade.Length > 0.7f ? MathF.Sin(Math.Clamp((along - 0.74f) / 0.26f, 0f, 1f) * MathF.PI) : 0f;
            var halfWidth = blade.Width * (1f - along * along) + 0.02f * plume;
            if (along < 1f && MathF.Abs(at.X - blade.Root - blade.Lean * along * along) < halfWidth)
                color = root.Blend(tip, along).Lit(blade.Light).Blend(Paint.Hex(0xCFC2A4), plume * 3f);
        }
        return color;
    });

    private static Blade[] Blades(Random random, int count, float width) =>
    [
        .. Enumerable.Range(0, count).Select(_ => random.NextSingle() * 2f - 1f).Select(side => new Blade(
            Root: 0.5f + side * 0.3f,
            Lean: side * 0.1f + (random.NextSingle() - 0.5f) * 0.16f,
            Length: (0.5f + 0.48f * random.NextSingle()) * (1f - 0.3f * side * side),
            Width: width * (0.8f + 0.4f * random.NextSingle()),
            Light: 0.86f + 0.22f * random.NextSingle())).Select(static blade => blade with { Length = MathF.Min(blade.Length, Room(blade.Root + blade.Lean)) }),
    ];

    /// <summary>How high a blade can reach inside the triangle if its tip is there.</summary>
    private static float Room(float x) =>
        TopCorner.Y * MathF.Min((x - LeftCorner) / (TopCorner.X - LeftCorner), (RightCorner - x) / (RightCorner - TopCorner.X)) - 0.02f;

    /// <summary>A blade of grass, in fractions of its image.</summary>
    private readonly record struct Blade(float Root, float Lean, float Length, float Width, float Light);
}
