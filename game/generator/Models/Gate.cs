namespace Generator;

/// <summary>The gate house: a platform with steps, three bays between lacquered columns, doors ajar, and a sweeping roof.</summary>
public static partial class Gate
{
    private const float Floor = 0.45f, ColumnTop = Floor + 3.3f, Eaves = ColumnTop + 0.82f;
    private const float HalfWidth = 3.9f, HalfDepth = 1.7f, HalfDoor = 1.65f;

    public static Model Build()
    {
        var model = new Model("gate");
        Platform(model);
        Columns(model);
        Beams(model);
        MiddleWall(model);
        Door(model, -1, 52f);
        Door(model, 1, 38f);
        Plaque(model);
        model.At(Matrix4.Translation(new Vector3(0f, Eaves - 0.12f, 0f)), () => new TiledRoof(HalfWidth + 1.35f, HalfDepth + 1.35f, HalfWidth - 0.55f, 2.25f, 0.62f).Build(model));
        return model;
    }

    private static void Platform(Model model)
    {
        model.Finish = Finish.Granite;
        const float width = HalfWidth * 2f + 1.3f, depth = HalfDepth * 2f + 1.3f;
        model.Box(new Vector3(0f, Floor / 2f - 0.12f, 0f), new Vector3(width - 0.12f, Floor + 0.1f, depth - 0.12f));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            for (var x = 0; x < 6; x++)
                model.Box(new Vector3((x - 2.5f) * width / 6f, Floor - 0.07f, side * (depth / 2f - 0.2f)), new Vector3(width / 6f - 0.012f, 0.15f, 0.42f), 0.015f);
            for (var z = 0; z < 3; z++)
                model.Box(new Vector3(side * (width / 2f - 0.2f), Floor - 0.07f, (z - 1f) * (depth - 0.84f) / 3f), new Vector3(0.42f, 0.15f, (depth - 0.84f) / 3f - 0.012f), 0.015f);
            for (var step = 0; step < 2; step++)
                model.Box(new Vector3(0f, Floor - 0.225f - step * 0.15f, side * (depth / 2f + 0.16f + step * 0.33f)), new Vector3(3.9f, 0.15f, 0.36f), 0.018f);
            // Sloping cheeks beside the steps.
            for (var end = -1; end <= 1; end += 2)
                model.Beam(new Vector3(end * 2.12f, Floor - 0.06f, side * (depth / 2f - 0.05f)), new Vector3(end * 2.12f, 0.03f, side * (depth / 2f + 0.95f)), 0.3f, 0.2f, 0.02f);
        }

        model.Finish = Finish.Paving;
        model.Sheet(10, 5, (u, v) =>
        {
            var at = new Vector2((u - 0.5f) * (width - 0.8f), (v - 0.5f) * (depth - 0.8f));
            return new Corner(new Vector3(at.X, Floor, at.Y), at);
        });
    }

    private static void Columns(Model model)
    {
        foreach (var z in (ReadOnlySpan<float>)[-HalfDepth, 0f, HalfDepth])
            foreach (var x in (ReadOnlySpan<float>)[-HalfWidth, -HalfDoor - 0.2f, HalfDoor + 0.2f, HalfWidth])
                model.At(new Vector3(x, Floor, z), 0f, () =>
                {
                    model.Finish = Finish.Granite;
                    model.Turned(14, (0.30f, 0f), (0.30f, 0.06f), (0.27f, 0.13f), (0.18f, 0.17f));
                    model.Finish = Finish.Wood;
                    model.Tint = Woods.Lacquer;
                    model.Turned(14, (0.18f, 0.16f), (0.185f, 1.2f), (0.165f, 3.3f));
                });
    }

    private static void Plaque(Model model)
    {
        model.At(Matrix4.FromTrs(new Vector3(0f, ColumnTop - 0.1f, -HalfDepth - 0.3f), Rotations.Euler(-10f, 0f, 0f), Vector3.One), () =>
        {
            model.Finish = Finish.Wood;
            model.Tint = Paint.Hex(0xC9973F);
            model.Box(Vector3.Zero, new Vector3(0.60f, 1.1f, 0.07f), 0.015f);
            model.Finish = Finish.Plaque;
            model.Tint = Color.White;
            model.Sheet(1, 1, (u, v) => new Corner(new Vector3((u - 0.5f) * 0.53f, (v - 0.5f) * 1.03f, -0.037f), new Vector2(u, v)));
        });
    }
}
