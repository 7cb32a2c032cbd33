namespace Generator;

/// <summary>Things that people left in the court: a bench, and tea on a low table.</summary>
public static class Furniture
{
    public static Model Bench()
    {
        var model = new Model("bench") { Finish = Finish.Granite };
        model.Box(new Vector3(0f, 0.42f, 0f), new Vector3(1.6f, 0.12f, 0.46f), 0.025f);
        for (var side = -1; side <= 1; side += 2)
        {
            model.Box(new Vector3(side * 0.52f, 0.2f, 0f), new Vector3(0.17f, 0.44f, 0.34f), 0.03f);
            model.Box(new Vector3(side * 0.52f, 0.04f, 0f), new Vector3(0.27f, 0.1f, 0.4f), 0.02f);
        }

        return model;
    }

    public static Model TeaTable()
    {
        var model = new Model("tea-table") { Finish = Finish.Wood, Tint = Woods.Dark };
        model.Box(new Vector3(0f, 0.4f, 0f), new Vector3(1.3f, 0.05f, 0.75f), 0.012f);
        model.Box(new Vector3(0f, 0.34f, 0f), new Vector3(1.14f, 0.07f, 0.6f));
        for (var corner = 0; corner < 4; corner++)
            model.Box(new Vector3(((corner & 1) * 2 - 1) * 0.54f, 0.18f, ((corner & 2) - 1) * 0.27f), new Vector3(0.07f, 0.38f, 0.07f), 0.01f);
        for (var side = -1; side <= 1; side += 2)
        {
            model.Tint = side < 0 ? Woods.Lacquer : Paint.Hex(0x3F6470);
            model.At(Matrix4.Translation(new Vector3(side * 0.15f, 0f, side * 0.78f)), () => model.Turned(16, (0f, 0.015f), (0.27f, 0.015f), (0.3f, 0.05f), (0.29f, 0.09f), (0.22f, 0.115f), (0f, 0.10f)));
        }

        model.Finish = Finish.Granite;
        model.Tint = Paint.Hex(0xC6DDC8);
        model.At(Matrix4.Translation(new Vector3(0.08f, 0.425f, 0.02f)), () =>
        {
            model.Turned(12, (0.05f, 0f), (0.095f, 0.035f), (0.105f, 0.075f), (0.08f, 0.12f), (0.045f, 0.135f), (0.012f, 0.14f), (0.018f, 0.16f), (0f, 0.17f));
            model.Tube(Sheets.Curve(3, new(0.09f, 0.05f, 0f), new(0.14f, 0.08f, 0f), new(0.165f, 0.135f, 0f)), 5, t => 0.02f - 0.01f * t);
            model.Tube(Sheets.Curve(4, new(-0.085f, 0.10f, 0f), new(-0.15f, 0.11f, 0f), new(-0.15f, 0.05f, 0f), new(-0.09f, 0.035f, 0f)), 5, _ => 0.008f);
        });
        foreach (var (x, z) in ((float, float)[])[(-0.2f, -0.16f), (-0.28f, 0.17f), (0.34f, 0.2f)])
            model.At(Matrix4.Translation(new Vector3(x, 0.425f, z)), () => model.Turned(9, (0.022f, 0f), (0.035f, 0.02f), (0.04f, 0.05f), (0.035f, 0.048f), (0f, 0.025f)));
        return model;
    }
}
