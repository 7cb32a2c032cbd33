namespace Generator;

/// <summary>Lanterns of stone that stand and lanterns of paper that hang.</summary>
public static class Lanterns
{
    /// <summary>A six-sided garden lantern, 1.9 metres high.</summary>
    public static Model Stone()
    {
        var model = new Model("stone-lantern") { Finish = Finish.Granite };
        model.Turned(6, (0.40f, 0f), (0.40f, 0.10f), (0.37f, 0.13f), (0f, 0.13f));
        model.Turned(12, (0.30f, 0.13f), (0.29f, 0.18f), (0.22f, 0.25f), (0.145f, 0.30f), (0.135f, 0.58f), (0.16f, 0.60f), (0.16f, 0.65f), (0.135f, 0.67f), (0.125f, 0.97f));
        model.Turned(6, (0.13f, 0.95f), (0.24f, 1.02f), (0.33f, 1.09f), (0.33f, 1.16f), (0.30f, 1.18f), (0f, 1.18f));

        // The fire box: six posts between two rims, paper behind them.
        model.Turned(6, (0.24f, 1.18f), (0.24f, 1.22f), (0.19f, 1.22f));
        model.Turned(6, (0.19f, 1.48f), (0.24f, 1.48f), (0.24f, 1.54f));
        for (var side = 0; side < 6; side++)
            model.At(Vector3.Zero, side * 60f, () => model.Box(new Vector3(0f, 1.35f, -0.215f), new Vector3(0.05f, 0.28f, 0.045f)));
        model.Finish = Finish.Glow;
        model.Begin();
        model.Sheet(6, 1, (u, v) => Around(u, 0.19f, 1.21f + 0.28f * v, new Vector2(u, 0.15f + 0.6f * v)));

        model.Finish = Finish.Granite;
        model.At(Matrix4.Translation(new Vector3(0f, 1.52f, 0f)), () => new SweptRoof(6, 0.47f, 0.26f, 0.07f, 0.045f).Build(model));
        model.Turned(10, (0.07f, 1.75f), (0.09f, 1.79f), (0.06f, 1.81f), (0.085f, 1.86f), (0.075f, 1.92f), (0.03f, 1.97f), (0f, 2.01f));
        return model;
    }

    /// <summary>A round lantern of ribbed paper; it hangs from its origin and reaches 1.2 metres down.</summary>
    public static Model Hanging()
    {
        var model = new Model("hanging-lantern") { Finish = Finish.Wood, Tint = Woods.Black };
        model.Turned(5, (0.008f, -0.36f), (0.008f, 0f));
        model.Turned(12, (0f, -0.40f), (0.125f, -0.40f), (0.135f, -0.37f), (0.09f, -0.34f), (0f, -0.34f));
        model.Turned(12, (0f, -0.93f), (0.09f, -0.93f), (0.135f, -0.90f), (0.125f, -0.87f), (0f, -0.87f));
        model.Tint = Woods.Lacquer;
        model.Turned(6, (0.012f, -1.24f), (0.035f, -1.22f), (0.022f, -1.02f), (0.03f, -0.99f), (0.004f, -0.93f));

        model.Finish = Finish.Glow;
        model.Tint = Color.White;
        const int ribs = 7;
        model.Sheet(16, ribs * 2, (u, v) =>
        {
            var bulge = MathF.Sqrt(MathF.Max(0f, 1f - MathF.Pow(MathF.Abs(v * 2f - 1f), 2.6f) * 0.86f));
            var rib = (int)MathF.Round(v * ribs * 2) % 2 == 0 ? 0.97f : 1f;
            return Around(u, 0.28f * bulge * rib, -0.88f + 0.49f * v, new Vector2(u, v));
        });
        return model;
    }

    /// <summary>A post with an arm to hang a lantern from, 2.5 metres above the ground and 0.55 metres to its right.</summary>
    public static Model Post()
    {
        var model = new Model("lantern-post") { Finish = Finish.Granite };
        model.Box(new Vector3(0f, 0.08f, 0f), new Vector3(0.36f, 0.2f, 0.36f), 0.03f);
        model.Finish = Finish.Wood;
        model.Tint = Woods.Dark;
        model.Box(new Vector3(0f, 1.42f, 0f), new Vector3(0.12f, 2.5f, 0.12f), 0.012f);
        model.Box(new Vector3(0.22f, 2.55f, 0f), new Vector3(0.95f, 0.10f, 0.09f), 0.012f);
        model.Beam(new Vector3(0.04f, 2.12f, 0f), new Vector3(0.38f, 2.52f, 0f), 0.05f, 0.06f);
        // A little roof of two boards keeps the rain off the joint.
        for (var side = -1; side <= 1; side += 2)
            model.At(Matrix4.FromTrs(new Vector3(0.2f, 2.68f, side * 0.1f), Rotations.Euler(side * 32f, 0f, 0f), Vector3.One),
                () => model.Box(Vector3.Zero, new Vector3(1.15f, 0.03f, 0.27f)));
        return model;
    }

    /// <summary>A paper lantern on a wooden tray, for ponds; the water comes up to its origin.</summary>
    public static Model Floating()
    {
        var model = new Model("floating-lantern") { Finish = Finish.Wood, Tint = Woods.Pale };
        model.Box(new Vector3(0f, 0.012f, 0f), new Vector3(0.3f, 0.05f, 0.3f), 0.008f);
        model.Finish = Finish.Glow;
        model.Tint = Color.White;
        model.Sheet(4, 1, (u, v) => Around(u + 0.125f, 0.155f - 0.012f * v, 0.035f + 0.23f * v, new Vector2(u, 0.75f - 0.62f * v)));
        return model;
    }

    /// <summary>A square for the shine around a lantern; its shader turns it towards the viewer.</summary>
    public static Model Halo()
    {
        var model = new Model("halo") { Finish = Finish.Halo };
        model.Sheet(1, 1, (u, v) => new Corner(new Vector3(u * 2f - 1f, v * 2f - 1f, 0f), new Vector2(u, v)));
        return model;
    }

    private static Corner Around(float fraction, float radius, float height, Vector2 uv)
    {
        var (sin, cos) = MathF.SinCos(fraction % 1f * MathF.Tau);
        return new Corner(new Vector3(radius * sin, height, -radius * cos), uv);
    }
}
