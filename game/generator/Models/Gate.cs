namespace Generator;

/// <summary>The gate house: a platform with steps, three bays between lacquered columns, doors ajar, and a sweeping roof.</summary>
public static class Gate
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
                model.Turned(14, (0.30f, 0f), (0.30f, 0.06f), (0.27f, 0.13f), (0.2f, 0.17f), (0.1f, 0.17f));
                model.Finish = Finish.Wood;
                model.Tint = Woods.Lacquer;
                model.Turned(14, (0.18f, 0.16f), (0.185f, 1.2f), (0.165f, 3.3f), (0f, 3.3f));
            });
    }

    private static void Beams(Model model)
    {
        for (var side = -1; side <= 1; side += 2)
        {
            // Painted lintels with a plain one below, then brackets that carry the eaves.
            model.At(new Vector3(0f, 0f, side * HalfDepth), side < 0 ? 0f : 180f, () =>
            {
                Painted(model, new Vector3(0f, ColumnTop - 0.2f, 0f), HalfWidth * 2f + 0.7f, 0.36f, 0.2f, 0);
                Painted(model, new Vector3(0f, ColumnTop - 0.66f, 0f), HalfWidth * 2f, 0.22f, 0.14f, 1);
                for (var i = 0; i < 9; i++)
                    Bracket(model, new Vector3((i - 4) * HalfWidth / 4f, ColumnTop, 0f));
                model.Finish = Finish.Wood;
                model.Tint = Woods.Lacquer;
                model.Box(new Vector3(0f, Eaves - 0.1f, 0.02f), new Vector3(HalfWidth * 2f + 1.2f, 0.16f, 0.18f));
                model.Box(new Vector3(0f, ColumnTop + 0.32f, 0.03f), new Vector3(HalfWidth * 2f, 0.7f, 0.05f));
                model.Box(new Vector3(0f, Eaves - 0.16f, -0.62f), new Vector3(HalfWidth * 2f + 2.1f, 0.13f, 0.14f));
            });

            model.At(new Vector3(side * HalfWidth, 0f, 0f), side * -90f, () =>
            {
                Painted(model, new Vector3(0f, ColumnTop - 0.2f, 0f), HalfDepth * 2f, 0.36f, 0.2f, 0);
                for (var i = -1; i <= 1; i++)
                    Bracket(model, new Vector3(i * HalfDepth / 2f, ColumnTop, 0f));
                model.Finish = Finish.Wood;
                model.Tint = Woods.Lacquer;
                model.Box(new Vector3(0f, Eaves - 0.1f, 0.02f), new Vector3(HalfDepth * 2f + 0.4f, 0.16f, 0.18f));
                model.Box(new Vector3(0f, ColumnTop + 0.32f, 0.03f), new Vector3(HalfDepth * 2f, 0.7f, 0.05f));
            });
        }

        // A ceiling hides the inside of the roof.
        model.Finish = Finish.Wood;
        model.Tint = Woods.Dark;
        model.Sheet(8, 4, (u, v) => new Corner(new Vector3((0.5f - u) * HalfWidth * 2f, Eaves - 0.12f, (v - 0.5f) * HalfDepth * 2f), new Vector2(u * HalfWidth * 2f, v * HalfDepth * 2f)));
    }

    /// <summary>Blocks and arms that grow outwards, towards the front.</summary>
    private static void Bracket(Model model, Vector3 foot)
    {
        model.Finish = Finish.Wood;
        model.At(Matrix4.Translation(foot), () =>
        {
            model.Tint = Paint.Hex(0x5E8C8A);
            model.Box(new Vector3(0f, 0.09f, 0f), new Vector3(0.26f, 0.18f, 0.26f), 0.025f);
            model.Tint = Paint.Hex(0x4D6E9A);
            model.Box(new Vector3(0f, 0.26f, 0f), new Vector3(0.66f, 0.13f, 0.11f));
            model.Box(new Vector3(0f, 0.26f, -0.2f), new Vector3(0.11f, 0.13f, 0.62f));
            model.Tint = Paint.Hex(0x5E8C8A);
            foreach (var (x, z) in ((float, float)[])[(-0.27f, 0f), (0.27f, 0f), (0f, -0.42f)])
                model.Box(new Vector3(x, 0.38f, z), new Vector3(0.15f, 0.11f, 0.15f));
            model.Tint = Paint.Hex(0x4D6E9A);
            model.Box(new Vector3(0f, 0.49f, -0.42f), new Vector3(0.62f, 0.12f, 0.10f));
            model.Box(new Vector3(0f, 0.49f, -0.35f), new Vector3(0.10f, 0.12f, 0.9f));
        });
    }

    /// <summary>A beam with one of the painted bands on its front and back.</summary>
    private static void Painted(Model model, Vector3 middle, float length, float height, float depth, int band)
    {
        model.Finish = Finish.Wood;
        model.Tint = Woods.Lacquer;
        model.Box(middle, new Vector3(length, height, depth));
        model.Finish = Finish.Ornament;
        model.Tint = Color.White;
        for (var side = -1; side <= 1; side += 2)
            model.Sheet((int)(length / 0.8f), 1, (u, v) => new Corner(
                middle + new Vector3(side * (0.5f - u) * length * -1f, (v - 0.5f) * height, side * (depth / 2f + 0.004f)) * new Vector3(-side * -side, 1f, 1f),
                new Vector2(u * MathF.Round(length / height / 4f), 1f - (band + 1f - v) / 4f)));
    }

    private static void MiddleWall(Model model)
    {
        for (var side = -1; side <= 1; side += 2)
        {
            var middle = side * (HalfWidth + HalfDoor + 0.2f) / 2f;
            var width = HalfWidth - HalfDoor - 0.2f - 0.34f;
            model.Finish = Finish.Wood;
            model.Tint = Woods.Door;
            model.Box(new Vector3(middle, Floor + 0.5f, 0f), new Vector3(width, 1f, 0.12f), 0.01f);
            model.Box(new Vector3(middle, Floor + 2.95f, 0f), new Vector3(width, 0.3f, 0.12f));
            Lattice(model, new Vector3(middle, Floor + 1.9f, 0f), width, 1.8f);
        }

        model.Finish = Finish.Wood;
        model.Tint = Woods.Lacquer;
        model.Box(new Vector3(0f, Floor + 3.0f, 0f), new Vector3(HalfDoor * 2f + 0.1f, 0.22f, 0.24f), 0.01f);
        model.Box(new Vector3(0f, Floor + 0.07f, 0f), new Vector3(HalfDoor * 2f + 0.1f, 0.14f, 0.22f), 0.015f);
        model.Tint = Woods.Door;
        model.Box(new Vector3(0f, Floor + 3.35f, 0f), new Vector3(HalfDoor * 2f + 0.1f, 0.5f, 0.08f));
    }

    /// <summary>A paper window behind a lattice, with light in it.</summary>
    private static void Lattice(Model model, Vector3 middle, float width, float height)
    {
        model.At(Matrix4.Translation(middle), () =>
        {
            model.Tint = Woods.Dark;
            for (var side = -1; side <= 1; side += 2)
            {
                model.Box(new Vector3(side * (width / 2f - 0.04f), 0f, 0f), new Vector3(0.08f, height, 0.1f));
                model.Box(new Vector3(0f, side * (height / 2f - 0.04f), 0f), new Vector3(width, 0.08f, 0.1f));
            }

            for (var i = 1; i < 8; i++)
                model.Box(new Vector3((i / 8f - 0.5f) * width, 0f, 0f), new Vector3(0.022f, height, 0.05f));
            foreach (var y in (ReadOnlySpan<float>)[-0.36f, -0.28f, -0.04f, 0.04f, 0.28f, 0.36f])
                model.Box(new Vector3(0f, y * height, 0f), new Vector3(width, 0.022f, 0.056f));

            model.Finish = Finish.Glow;
            model.Tint = Color.White;
            for (var side = 0; side < 2; side++)
                model.At(Vector3.Zero, side * 180f, () => model.Sheet(1, 1, (u, v) =>
                    new Corner(new Vector3((u - 0.5f) * width, (v - 0.5f) * height, -0.008f), new Vector2(u, 0.3f + 0.04f * v))));
        });
    }

    /// <summary>One wing, hinged at its outer edge and opened to the back.</summary>
    private static void Door(Model model, int side, float degrees)
    {
        const float width = HalfDoor - 0.02f, height = 2.72f;
        model.At(new Vector3(side * HalfDoor, Floor + 0.15f, 0.05f), side * degrees, () =>
        {
            model.Finish = Finish.Wood;
            model.Tint = Woods.Door;
            var middle = -side * width / 2f;
            for (var plank = 0; plank < 5; plank++)
                model.Box(new Vector3(middle + (plank - 2f) * width / 5f, height / 2f, 0f), new Vector3(width / 5f - 0.006f, height, 0.08f), 0.006f);
            model.Finish = Finish.Ornament;
            model.Tint = Color.White;
            for (var row = 0; row < 7; row++)
            for (var column = 0; column < 5; column++)
                Stud(model, new Vector3(middle + (column - 2f) * width / 5.4f, 0.3f + row * 0.355f, -0.04f));
            Ring(model, new Vector3(-side * (width - 0.16f), 1.22f, -0.05f));
        });
    }

    private static void Stud(Model model, Vector3 at)
    {
        model.Begin();
        var tip = Gold(at + new Vector3(0f, 0f, -0.045f));
        for (var i = 0; i < 6; i++) model.Face(tip, Rim(i), Rim(i + 1));

        Corner Rim(int number)
        {
            var (sin, cos) = MathF.SinCos(number % 6 * MathF.Tau / 6f);
            return Gold(at + new Vector3(sin * 0.042f, cos * 0.042f, 0f));
        }
    }

    private static void Ring(Model model, Vector3 at)
    {
        var path = new List<Vector3>();
        for (var i = 0; i <= 12; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12f);
            path.Add(at + new Vector3(sin * 0.085f, cos * 0.085f - 0.085f, -0.03f));
        }

        model.At(Matrix4.Identity, () =>
        {
            model.Finish = Finish.Wood;
            model.Tint = Paint.Hex(0xE0B050);
            model.Tube(path, 5, _ => 0.013f);
            model.Box(at + new Vector3(0f, 0f, -0.01f), new Vector3(0.09f, 0.09f, 0.05f), 0.015f);
        });
    }

    private static Corner Gold(Vector3 at) => new(at, new Vector2(at.X, 0.04f + MathF.Abs(at.Y % 0.15f)));

    private static void Plaque(Model model)
    {
        model.At(Matrix4.Placement(new Vector3(0f, ColumnTop - 0.1f, -HalfDepth - 0.3f), Rotations.Euler(-10f, 0f, 0f), Vector3.One), () =>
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
