namespace Generator;

// The wall between the middle columns, with lit windows and two studded doors.
public static partial class Gate
{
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
}
