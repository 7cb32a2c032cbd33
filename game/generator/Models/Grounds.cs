namespace Generator;

/// <summary>What people walk on and around: the court's floor, its path, beds of moss and a pond.</summary>
public static class Grounds
{
    /// <summary>Inner size of the court: half its width, and where its back and front walls stand.</summary>
    public const float HalfWidth = 10.9f, Back = -11.5f, Front = 13f;

    private const float PathWidth = 3f, PathEnd = 9.75f;

    public static readonly Vector3[] StoneLanterns = [new(-2.5f, 0f, 1f), new(2.5f, 0f, 7.2f)];

    /// <summary>Half the pond's length and width.</summary>
    public static readonly Vector2 PondSize = new(3.2f, 2.4f);

    /// <summary>The paved floor with a path of larger slabs to the gate.</summary>
    public static Model Court()
    {
        var model = new Model("court") { Finish = Finish.Paving };
        const float left = -HalfWidth - 3.1f, bottom = Back - 2.5f, width = -left * 2f, depth = Front - bottom + 5f;
        model.Sheet(38, 42, (u, v) =>
        {
            var at = new Vector2(left + u * width, bottom + v * depth);
            return new Corner(new Vector3(at.X, 0.012f + 0.02f * Noise.Fractal(new Vector2(u, v), 9, 2, 3), at.Y), at);
        });

        Path(model);
        return model;
    }

    /// <summary>Walls and gate platform as plain blocks, to shade the floor next to them.</summary>
    public static Model Surroundings()
    {
        var model = new Model("surroundings") { Finish = Finish.Plaster };
        for (var side = -1; side <= 1; side += 2)
        {
            model.Box(new Vector3(side * HalfWidth, 1.5f, (Back + Front) / 2f), new Vector3(0.4f, 3f, Front - Back));
            model.Box(new Vector3(side * 7.4f, 1.5f, Front), new Vector3(7f, 3f, 0.4f));
        }

        model.Box(new Vector3(0f, 1.5f, Back), new Vector3(HalfWidth * 2f, 3f, 0.4f));
        model.Box(new Vector3(0f, 0.2f, Front), new Vector3(9.1f, 0.5f, 4.7f));
        model.Box(new Vector3(0f, 4.9f, Front), new Vector3(10f, 0.5f, 6f));
        return model;
    }

    /// <summary>The larger things in the court, where its scene has them.</summary>
    public static Model Garden()
    {
        var garden = new Model("garden");
        foreach (var foot in StoneLanterns) garden.Add(Lanterns.Stone(), foot);
        garden.Add(Trees.Pine(), new Vector3(-5.9f, 0.25f, 8.4f), 30f);
        garden.Add(Trees.Maple(), new Vector3(7f, 0.25f, 8.4f));
        garden.Add(Furniture.Bench(), new Vector3(8.6f, 0f, -1.5f), -70f);
        garden.Add(Furniture.TeaTable(), new Vector3(-8f, 0f, 2.5f), 70f);
        return garden;
    }

    /// <summary>A low mound of moss with a rim of stones, 3 metres by 2.2 from its middle.</summary>
    public static Model Bed()
    {
        var model = new Model("moss-bed") { Finish = Finish.Moss };
        model.Sheet(28, 6, (u, v) =>
        {
            var at = Outline(u, 3f, 2.2f, 0.4f) * (1f - v);
            var height = 0.34f * (1f - MathF.Pow(1f - v, 2.5f)) - 0.02f + 0.05f * MathF.Sin(at.X * 2.1f + at.Y) * v;
            return new Corner(new Vector3(at.X, height, at.Y), at);
        });
        Rim(model, 0f, 30, 3f, 2.2f, 0.4f, 0.15f, 31);
        return model;
    }

    /// <summary>A pond between boulders, with stones to cross it; 3.2 metres by 2.4 from its middle.</summary>
    public static Model Pond()
    {
        const float water = 0.12f;
        var model = PondWater("pond", water);
        PondBank(model);

        model.Finish = Finish.Granite;
        model.Tint = Color.White;
        ReadOnlySpan<Vector2> steps = [new(-2.5f, -0.9f), new(-1.75f, -0.25f), new(-0.9f, -0.35f), new(-0.1f, 0.2f), new(0.75f, 0.1f), new(1.5f, 0.75f), new(2.3f, 0.85f)];
        for (var i = 0; i < steps.Length; i++)
            Stones.Step(model, new Vector3(steps[i].X, water + 0.09f, steps[i].Y), 0.36f + 0.05f * (i % 3), i + 3);
        return model;
    }

    /// <summary>The pond's surface alone.</summary>
    public static Model PondWater(string name, float height)
    {
        var model = new Model(name) { Finish = Finish.Water };
        model.Sheet(28, 2, (u, v) =>
        {
            var at = PondOutline(u) * (1f - v);
            return new Corner(new Vector3(at.X, height, at.Y), at);
        });
        return model;
    }

    /// <summary>The pebbles and boulders around the pond's water.</summary>
    public static void PondBank(Model model)
    {
        model.Finish = Finish.Pebbles;
        model.Sheet(28, 2, (u, v) =>
        {
            var at = PondOutline(u) * (1.24f - 0.26f * v);
            return new Corner(new Vector3(at.X, v * 0.19f - 0.02f, at.Y), at);
        });
        Rim(model, 0.05f, 38, 3.3f, 2.5f, 2f, 0.16f, 41);
    }

    /// <summary>The water's edge, a fraction of the way round.</summary>
    public static Vector2 PondOutline(float fraction) => Outline(fraction, PondSize.X, PondSize.Y, 2f);

    private static void Path(Model model)
    {
        model.Finish = Finish.Granite;
        var random = new Random(9);
        const float length = 0.8f;
        for (var row = 0; Back + 0.4f + (row + 1) * length <= PathEnd + 0.01f; row++)
        {
            var z = Back + 0.4f + (row + 0.5f) * length;
            var split = (row % 2 == 0 ? 0.38f : 0.62f) * (PathWidth - 0.6f) + 0.08f * (random.NextSingle() - 0.5f);
            Slab(-PathWidth / 2f + 0.3f, split);
            Slab(-PathWidth / 2f + 0.3f + split, PathWidth - 0.6f - split);
            for (var side = -1; side <= 1; side += 2)
            {
                model.Tint = Paint.Hex(0xC8C4BE);
                model.Box(new Vector3(side * (PathWidth / 2f - 0.15f), 0.01f, z), new Vector3(0.28f, 0.17f, length - 0.014f), 0.015f);
            }

            void Slab(float from, float width)
            {
                model.Tint = Color.White.Lit(0.72f + 0.28f * random.NextSingle());
                model.Box(new Vector3(from + width / 2f, 0.01f + 0.01f * random.NextSingle(), z), new Vector3(width - 0.014f, 0.12f, length - 0.014f), 0.014f);
            }
        }

        model.Tint = Color.White;
    }

    private static void Rim(Model model, float height, int count, float wide, float deep, float phase, float size, int seed)
    {
        model.Finish = Finish.Granite;
        var random = new Random(seed);
        for (var i = 0; i < count; i++)
        {
            var at = Outline((i + 0.3f * random.NextSingle()) / count, wide, deep, phase);
            var big = size * (random.NextSingle() < 0.2f ? 2.1f : 1f + 0.5f * random.NextSingle());
            model.Tint = Color.White.Lit(0.75f + 0.25f * random.NextSingle());
            model.At(new Vector3(at.X, height, at.Y), random.NextSingle() * 360f, () =>
                Stones.Add(model, Vector3.Zero, new Vector3(2.5f, 1.7f, 1.9f) * big, seed + i, 9, 3));
        }

        model.Tint = Color.White;
    }

    /// <summary>A bent oval, running clockwise as seen from above.</summary>
    private static Vector2 Outline(float fraction, float wide, float deep, float phase)
    {
        var angle = MathF.Round(fraction * 8400f) % 8400f / 8400f * MathF.Tau;
        var bend = 1f + 0.13f * MathF.Sin(angle * 2f + phase) + 0.07f * MathF.Sin(angle * 3f - phase);
        return new Vector2(MathF.Sin(angle) * wide, -MathF.Cos(angle) * deep) * bend;
    }
}
