namespace Generator;

/// <summary>What lies around the court: a meadow that rises towards the hills, a path from each gate, and woods.</summary>
public static class Countryside
{
    private const float HalfSize = 130f, GroundHeight = -0.06f;

    private static readonly Vector2[][] Paths =
    [
        [new(0f, 15.5f), new(0.6f, 20f), new(-1.6f, 26f), new(-5f, 34f), new(-3.5f, 45f), new(-10f, 60f), new(-8f, 84f)],
        [new(-13.5f, 4.25f), new(-19f, 4.8f), new(-27f, 8.5f), new(-37f, 7f), new(-50f, 12f), new(-72f, 9f)],
    ];

    /// <summary>The meadow with its paths.</summary>
    public static Model Land()
    {
        const int cells = 22;
        var model = new Model("land") { Finish = Finish.Meadow, Crease = 80f };
        model.Sheet(cells, cells, (u, v) => OnGround(new Vector2(Spread(u), Spread(v)), 0f));
        model.Finish = Finish.Trail;
        foreach (var path in Paths) Trail(model, path);
        return model;

        // Finer near the court, where it is seen.
        static float Spread(float fraction) => MathF.Pow(MathF.Abs(2f * fraction - 1f), 1.5f) * MathF.Sign(fraction - 0.5f) * HalfSize;
    }

    /// <summary>Firs on both sides of the paths.</summary>
    public static Model Woods()
    {
        var model = new Model("woods");
        var random = new Random(17);
        for (var i = 0; i < 420; i++)
        {
            var at = new Vector2(random.NextSingle() * 2f - 1f, random.NextSingle() * 2f - 1f) * 100f;
            var isWood = Patches(at, 6, 2, 301) > 0.12f;
            if (isWood && at.Length() > 38f && Paths.SelectMany(path => path).Min(point => Vector2.Distance(point, at)) > 7f)
                model.Add(Trees.Fir(), OnGround(at, -0.4f).Position, random.Next(360));
        }
        Fence(model);
        return model;
    }

    /// <summary>A fence where one can't walk on. Red bars close the paths.</summary>
    private static void Fence(Model model)
    {
        const int sections = 18;
        Vector3[] corners = [new(-26.7f, 0f, -25.7f), new(-26.7f, 0f, 29.7f), new(26.7f, 0f, 29.7f), new(26.7f, 0f, -25.7f)];
        var paths = Paths.SelectMany(Line).ToArray();
        model.Finish = Finish.Wood;
        var from = Post(0);
        for (var i = 0; i < 4 * sections; i++)
        {
            model.Tint = Tint(i);
            model.Beam(Post(i) - Vector3.UnitY * 0.2f, Post(i) + Vector3.UnitY * 0.85f, 0.12f, 0.12f);
            if ((i + 1) % (sections / 2) != 0 && Tint(i + 1) == model.Tint)
                continue;
            foreach (var height in (ReadOnlySpan<float>)[0.35f, 0.7f])
                model.Beam(from + Vector3.UnitY * height, Post(i + 1) + Vector3.UnitY * height, 0.06f, 0.09f);
            from = Post(i + 1);
        }

        Color Tint(int i) => paths.Min(at => Vector3.Distance(at, (Post(i) + Post(i + 1)) / 2f)) < 2f ? Generator.Woods.Lacquer : Generator.Woods.Pale;

        Vector3 Post(int i) => Vector3.Lerp(corners[i / sections % 4], corners[(i / sections + 1) % 4], i % sections / (float)sections);
    }

    private static void Trail(Model model, Vector2[] through)
    {
        var line = Line(through);
        model.Sheet(4, line.Count - 1, (u, v) =>
        {
            var i = (int)MathF.Round(v * (line.Count - 1));
            var along = (line[Math.Min(i + 1, line.Count - 1)] - line[Math.Max(i - 1, 0)]).Normalized();
            var aside = (u - 0.5f) * 2f;
            var at = line[i] + new Vector3(along.Z, 0f, -along.X) * (aside * (1.3f + 0.2f * MathF.Sin(i * 1.3f + 2f * aside)));
            // Its edges run into the grass.
            return OnGround(new Vector2(at.X, at.Z), 0.05f - 0.09f * aside * aside);
        });
    }

    private static List<Vector3> Line(Vector2[] through) => Sheets.Curve(4, [.. through.Select(static at => new Vector3(at.X, 0f, at.Y))]);

    private static Corner OnGround(Vector2 at, float lift)
    {
        var rise = Paint.Ramp(50f, 125f, at.Length()) * (6f + 9f * Patches(at, 5, 2, 302));
        var dryness = Paint.Ramp(-0.4f, 0.5f, Patches(at, 9, 3, 303));
        return new Corner(new Vector3(at.X, GroundHeight + rise + lift, at.Y), at) { Tint = Paint.Hex(0x8FA878).Blend(Color.White, dryness) };
    }

    /// <summary>Noise that covers the land with so many patches in each direction.</summary>
    private static float Patches(Vector2 at, int count, int octaves, int seed) => Noise.Fractal(at / (2f * HalfSize) + new Vector2(0.5f), count, octaves, seed);
}
