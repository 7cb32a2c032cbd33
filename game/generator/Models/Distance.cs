namespace Generator;

/// <summary>What shows above the walls: a pagoda and ranges of hills in the haze.</summary>
public static class Distance
{
    /// <summary>Seven storeys, 27 metres high.</summary>
    public static Model Pagoda()
    {
        var model = new Model("pagoda");
        model.Finish = Finish.Granite;
        model.Turned(8, (5.2f, -2f), (5.2f, 0.9f), (4.9f, 0.9f), (0f, 0.9f));
        var height = 0.9f;
        for (var storey = 0; storey < 7; storey++)
        {
            var radius = 3.5f - storey * 0.27f;
            var tall = 2.5f - storey * 0.1f;
            model.Finish = Finish.Wood;
            model.Tint = Woods.Lacquer;
            model.Turned(8, (radius, height), (radius, height + tall));
            model.Finish = Finish.Glow;
            model.Tint = Color.White;
            for (var side = 0; side < 8; side++)
            {
                var (low, across) = (height + tall * 0.3f, radius * 0.22f);
                model.At(Vector3.Zero, side * 45f + 22.5f, () => model.Sheet(1, 1, (u, v) =>
                    new Corner(new Vector3((u - 0.5f) * 2f * across, low + v * tall * 0.45f, -radius * MathF.Cos(MathF.PI / 8f) - 0.03f), new Vector2(u, 0.35f + 0.2f * v))));
            }

            height += tall;
            model.Finish = Finish.RoofTiles;
            var eaves = height - 0.25f;
            model.At(Matrix4.Translation(new Vector3(0f, eaves, 0f)), () => new SweptRoof(8, radius + 1.55f, storey == 6 ? 2.6f : 1.5f, 0.55f, 0.14f).Build(model));
            height += 0.55f;
        }

        model.Finish = Finish.Wood;
        model.Tint = Paint.Hex(0xC9973F);
        model.At(Matrix4.Translation(new Vector3(0f, height + 1.5f, 0f)), () =>
            model.Turned(8, (0.5f, 0f), (0.28f, 0.4f), (0.42f, 0.6f), (0.2f, 0.9f), (0.34f, 1.15f), (0.15f, 1.5f), (0.24f, 1.75f), (0.08f, 2.2f), (0f, 3.6f)));
        return model;
    }

    /// <summary>Three ranges around the court, each farther, higher and paler.</summary>
    public static Model Hills()
    {
        var model = new Model("hills") { Finish = Finish.Hills, Crease = 80f };
        ReadOnlySpan<(float Distance, float Height, uint Color)> ranges = [(105f, 13f, 0x3B3A4C), (170f, 30f, 0x5C5068), (260f, 62f, 0x7E6678)];
        for (var range = 0; range < ranges.Length; range++)
        {
            var (distance, height, color) = ranges[range];
            var number = range;
            model.Sheet(120, 1, (u, v) =>
            {
                var (sin, cos) = MathF.SinCos(u % 1f * MathF.Tau);
                var top = height * (0.55f + 0.6f * Noise.Fractal(new Vector2(u % 1f, 0.5f), 7 + number * 2, 1, 5, 201 + number));
                // Seen from inside, so it runs the other way round.
                return new Corner(new Vector3(-sin * distance, v < 0.5f ? -4f : top, -cos * distance), new Vector2(u, v)) { Tint = Paint.Hex(color).Blend(Paint.Hex(0xC39A8C), v < 0.5f ? 0.6f : 0f) };
            });
        }

        return model;
    }
}
