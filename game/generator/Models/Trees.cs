namespace Generator;

/// <summary>The trees of the court: trained by gardeners, with leaves on cards.</summary>
public static class Trees
{
    /// <summary>An old pine that gardeners trained into layers, 5 metres high.</summary>
    public static Model Pine()
    {
        var model = new Model("pine") { Finish = Finish.Bark };
        var random = new Random(3);
        var trunk = Sheets.Curve(4, new(0f, -0.15f, 0f), new(0.22f, 0.75f, 0.05f), new(-0.25f, 1.65f, 0.25f), new(0.25f, 2.6f, 0.1f), new(0.95f, 3.4f, -0.15f), new(0.9f, 4.25f, -0.1f));
        model.Tube(trunk, 9, t => 0.30f * MathF.Pow(1f - t, 0.7f) + 0.05f + 0.14f * MathF.Exp(-t * 22f));

        (int From, Vector3 By, Vector3 To, float Radius)[] limbs =
        [
            (8, new(-1.0f, 2.15f, 0.2f), new(-2.35f, 2.05f, -0.25f), 1.05f),
            (9, new(0.6f, 2.1f, -0.7f), new(1.0f, 2.35f, -1.75f), 0.85f),
            (12, new(1.2f, 2.75f, 0.5f), new(2.45f, 2.85f, 0.55f), 1.0f),
            (12, new(-0.4f, 3.1f, 0.6f), new(-1.15f, 3.25f, 1.0f), 0.85f),
            (15, new(0.1f, 3.6f, -0.6f), new(-0.55f, 3.75f, -0.85f), 0.8f),
            (17, new(1.6f, 3.75f, -0.2f), new(2.15f, 3.95f, -0.35f), 0.75f),
            (20, new(0.95f, 4.4f, -0.1f), new(0.8f, 4.6f, -0.1f), 1.0f),
        ];
        foreach (var (from, by, to, radius) in limbs)
        {
            model.Finish = Finish.Bark;
            model.Tube(Sheets.Curve(4, trunk[from], by, to), 6, t => 0.10f * (1f - t) + 0.025f);
            Cloud(model, to + new Vector3(0f, 0.02f, 0f), radius, random);
        }

        return model;
    }

    /// <summary>A red maple with a wide crown, 4.5 metres high.</summary>
    public static Model Maple()
    {
        var model = new Model("maple");
        var random = new Random(11);
        var crown = new Vector3(0.1f, 2.6f, 0f);
        Branch(new Vector3(0f, -0.1f, 0f), new Vector3(0.12f, 1f, 0.05f).Normalized(), 1.5f, 0.15f, 0);
        return model;

        void Branch(Vector3 from, Vector3 direction, float length, float radius, int depth)
        {
            var bend = random.Direction() * 0.25f;
            var middle = from + (direction + bend * 0.5f) * length * 0.5f;
            var end = from + (direction + bend + new Vector3(0f, depth > 1 ? -0.08f : 0f, 0f)) * length;
            model.Finish = Finish.Bark;
            model.Tint = Paint.Hex(0xB9A79C);
            if (depth < 4) model.Tube(Sheets.Curve(depth == 0 ? 4 : 2, from, middle, end), depth == 0 ? 8 : depth < 3 ? 5 : 3, t => radius * (1f - 0.38f * t) + (depth == 0 ? 0.1f * MathF.Exp(-t * 14f) : 0f));
            if (depth >= 2) Sprays(end, depth >= 3 ? 4 : 2);
            if (depth == 4) return;
            var forks = depth == 0 ? 4 : 2 + (random.NextSingle() < 0.45f ? 1 : 0);
            var start = random.NextSingle() * 360f;
            for (var fork = 0; fork < forks; fork++)
            {
                var aside = Rotations.Euler(0f, start + fork * 360f / forks + random.NextSingle() * 40f, 0f);
                var away = Vector3.Transform(new Vector3(0f, depth == 0 ? 0.62f : 0.28f, 1f), aside).Normalized();
                Branch(end, Vector3.Lerp(direction, away, depth == 0 ? 0.85f : 0.62f).Normalized(), length * (depth == 0 ? 0.62f : 0.74f), radius * 0.58f, depth + 1);
            }
        }

        void Sprays(Vector3 at, int count)
        {
            model.Finish = Finish.Foliage;
            for (var i = 0; i < count; i++)
            {
                // Sprays lie flat in layers, with their tips hanging.
                var outwards = ((at - crown) with { Y = 0f } + random.Direction() * 0.8f).Normalized();
                var up = (outwards + new Vector3(0f, -0.25f + 0.5f * random.NextSingle(), 0f)).Normalized() * (0.85f + 0.4f * random.NextSingle());
                var right = Vector3.Cross(Vector3.UnitY + random.Direction() * 1.1f, up).Normalized() * up.Length();
                var foot = at - up * 0.4f + random.Direction() * 0.22f;
                var normal = ((foot + up * 0.5f - crown + new Vector3(0f, 0.9f, 0f)).Normalized() + Vector3.UnitY * 0.4f).Normalized();
                model.Tint = Color.White.Lit(0.72f + 0.28f * random.NextSingle()).Blend(Paint.Hex(0xFFC890), random.NextSingle() * 0.5f);
                model.Leaf(foot, right, up, Leaves.Maple, normal);
            }
        }
    }

    /// <summary>A fir for woods, 9 metres high: tiers of drooping branches, each a cone whose sides share one picture.</summary>
    public static Model Fir()
    {
        const int tiers = 6, sides = 6;
        var model = new Model("fir") { Finish = Finish.Fir };
        for (var tier = 0; tier < tiers; tier++)
        {
            var (foot, radius) = (0.1f + tier * 1.25f, 2.7f - tier * 0.39f);
            for (var side = 0; side < sides; side++)
            {
                var (left, right) = (Rim(side), Rim(side + 1));
                var top = new Vector3(0f, foot + 2.7f - 0.1f * tier, 0f);
                model.Tint = Color.White.Lit(0.72f + 0.05f * tier);
                model.Begin().Face(Corner(top, 0.5f, 1f), Corner(right, 1f, 0f), Corner(left, 0f, 0f));
            }

            Vector3 Rim(int side)
            {
                var (sin, cos) = MathF.SinCos((side % sides + 0.5f * (tier % 2)) * MathF.Tau / sides + 0.2f * tier);
                return new Vector3(cos * radius, foot + 0.25f * MathF.Sin(side % sides * 2.4f + tier), sin * radius);
            }
        }
        return model;

        // Lit like the whole tree, not like the single branch.
        static Corner Corner(Vector3 at, float u, float v) => new(at, new Vector2(u, v)) { Normal = (at with { Y = 0.9f }).Normalized() };
    }

    /// <summary>A flat dome of needles, as gardeners clip it.</summary>
    private static void Cloud(Model model, Vector3 middle, float radius, Random random)
    {
        model.Finish = Finish.Foliage;
        var count = (int)(46f * radius * radius) + 10;
        for (var i = 0; i < count; i++)
        {
            var away = MathF.Sqrt((i + 0.5f) / count);
            var (sin, cos) = MathF.SinCos(i * 2.3999632f);
            var dome = new Vector3(sin * away, 0.42f * MathF.Sqrt(1f - away * away), cos * away);
            var normal = (dome * new Vector3(0.8f, 2f, 0.8f) + new Vector3(0f, 0.15f, 0f)).Normalized();
            var up = (normal + new Vector3(sin, 0.15f, cos) * (0.35f + 0.75f * away) + random.Direction() * 0.45f).Normalized() * (0.52f + 0.16f * random.NextSingle());
            var right = Vector3.Cross(up, random.Direction()).Normalized() * up.Length() * 1.15f;
            var light = 0.62f + 0.38f * dome.Y / 0.42f;
            model.Tint = Color.White.Lit(MathF.Min(1f, light * (0.85f + 0.3f * random.NextSingle())));
            model.Leaf(middle + dome * radius - up * 0.55f, right, up, Leaves.Needles, normal);
        }

        model.Tint = Color.White;
    }
}
