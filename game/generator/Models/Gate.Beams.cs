namespace Generator;

// What the columns carry: painted beams, brackets, a ceiling.
public static partial class Gate
{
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
            model.Box(new Vector3(0f, 0.09f, 0f), new Vector3(0.26f, 0.18f, 0.26f));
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
        model.At(Matrix4.Translation(middle), () =>
        {
            model.Finish = Finish.Wood;
            model.Tint = Woods.Lacquer;
            model.Box(Vector3.Zero, new Vector3(length, height, depth));
            model.Finish = Finish.Ornament;
            model.Tint = Color.White;
            for (var side = 0; side < 2; side++)
                model.At(Vector3.Zero, side * 180f, () => model.Sheet((int)(length / 0.8f), 1, (u, v) => new Corner(
                    new Vector3((u - 0.5f) * length, (v - 0.5f) * height, -depth / 2f - 0.004f),
                    new Vector2(u * MathF.Round(length / height / 4f), 1f - (band + 1f - v) / 4f))));
        });
    }
}
