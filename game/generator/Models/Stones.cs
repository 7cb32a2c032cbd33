namespace Generator;

/// <summary>Rocks as a mason would find them, and the flat ones people step on.</summary>
public static class Stones
{
    /// <summary>A boulder with many flat sides, sunk a little into the ground.</summary>
    public static Model Rock(string name, Vector3 size, int seed)
    {
        var model = new Model(name) { Finish = Finish.Granite, Crease = 32f };
        Add(model, Vector3.Zero, size, seed, 16, 5);
        return model;
    }

    /// <summary>One of many that lie about, with few faces; the ground darkens its foot.</summary>
    public static Model Small(string name, Finish finish, Vector3 size, int seed)
    {
        var ground = new Model("ground");
        ground.Sheet(1, 1, (u, v) => new Corner(new Vector3(u - 0.5f, 0f, v - 0.5f) * 4f * size.X, Vector2.Zero));
        var model = new Model(name) { Finish = finish, Crease = 50f };
        Add(model, Vector3.Zero, size, seed, around: 6, up: 2);
        model.Smooth();
        model.Occlude(size.X, ground.Facets);
        return model;
    }

    /// <param name="model">Where it is added.</param>
    /// <param name="foot">Where it touches the ground; it is sunk in a little.</param>
    /// <param name="size">Its size if nothing were cut off.</param>
    /// <param name="seed">Chooses its shape.</param>
    /// <param name="around">How many faces go around it.</param>
    /// <param name="up">How many lie above each other between its widest part and its top.</param>
    public static void Add(Model model, Vector3 foot, Vector3 size, int seed, int around, int up)
    {
        var random = new Random(seed);
        var cuts = new (Vector3 Normal, float Distance)[18];
        for (var i = 0; i < cuts.Length; i++)
        {
            var normal = new Vector3(random.NextSingle() * 2f - 1f, MathF.Max(random.NextSingle() * 1.7f - 0.7f, 0f), random.NextSingle() * 2f - 1f).Normalized();
            cuts[i] = (normal, 0.72f + 0.28f * random.NextSingle());
        }

        model.Sheet(around, up + 1, (u, v) =>
        {
            var (sin, cos) = MathF.SinCos(MathF.Round(u * around) % around * MathF.Tau / around);
            // Below its widest part a stone goes straight down: sides that lean in would be black with shade.
            var row = MathF.Round(v * (up + 1)) - 1f;
            var (height, width) = MathF.SinCos(MathF.Max(row, 0f) / up * MathF.PI / 2f);
            var direction = new Vector3(sin * width, height, -cos * width);
            var reach = 1f;
            foreach (var (normal, distance) in cuts)
            {
                var cosine = Vector3.Dot(normal, direction);
                if (cosine > 0.01f) reach = MathF.Min(reach, distance / cosine);
            }

            var at = direction * reach * size / 2f + new Vector3(0f, size.Y * (row < 0f ? -0.12f : 0.28f), 0f);
            return new Corner(foot + at, new Vector2(u * MathF.PI * MathF.Max(size.X, size.Z), (row + 1f) / (up + 1f) * MathF.PI / 2f * MathF.Max(size.Y, size.X * 0.6f)));
        });
    }

    /// <summary>A flat stone to step on, its top at the origin.</summary>
    public static void Step(Model model, Vector3 top, float radius, int seed)
    {
        var random = new Random(seed);
        var turn = random.NextSingle() * MathF.Tau;
        var (length, width) = (0.85f + 0.3f * random.NextSingle(), 0.75f + 0.25f * random.NextSingle());
        ReadOnlySpan<(float Radius, float Height)> profile = [(1.02f, -0.35f), (1.05f, -0.07f), (0.97f, -0.02f), (0.55f, 0.004f), (0f, 0.008f)];
        var points = profile.ToArray();
        model.Sheet(11, points.Length - 1, (u, v) =>
        {
            var angle = MathF.Round(u * 11f) % 11f * MathF.Tau / 11f;
            var point = points[(int)MathF.Round(v * (points.Length - 1))];
            var bump = 1f + 0.10f * MathF.Sin(angle * 2f + seed) + 0.06f * MathF.Sin(angle * 3f + seed * 2f);
            var (sin, cos) = MathF.SinCos(angle + turn);
            var at = new Vector3(MathF.Sin(angle) * length, 0f, -MathF.Cos(angle) * width) * point.Radius * bump * radius;
            at = new Vector3(at.X * cos - at.Z * sin, point.Height, at.X * sin + at.Z * cos);
            return new Corner(top + at, new Vector2(top.X + at.X, top.Z + at.Z + point.Height));
        });
    }
}
