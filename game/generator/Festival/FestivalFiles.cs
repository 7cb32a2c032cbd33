namespace Generator;

/// <summary>What players download for the lantern festival.</summary>
public static class FestivalFiles
{
    public static void Write(string folder)
    {
        var lantern = SkyLantern();
        lantern.Smooth();
        lantern.Save(folder);
        new Sound(Melody.Seconds, Melody.Play).Save(Path.Combine(folder, "melody.ogg"));
    }

    /// <summary>A paper lantern that rises with the warm air; its origin is the flame.</summary>
    private static Model SkyLantern()
    {
        var model = new Model("sky-lantern") { Finish = Finish.Glow };
        model.Sheet(14, 9, (u, v) =>
        {
            var bulge = 0.27f + 0.13f * MathF.Sin(MathF.Min(v / 0.62f, 1f) * MathF.PI / 2f);
            var dome = v < 0.62f ? 1f : MathF.Sqrt(MathF.Max(0f, 1f - MathF.Pow((v - 0.62f) / 0.38f, 2.4f)));
            var (sin, cos) = MathF.SinCos(u % 1f * MathF.Tau);
            // The flame lights the lower half best.
            return new Corner(new Vector3(bulge * dome * sin, 0.95f * v, -bulge * dome * cos), new Vector2(u, 0.5f + 0.45f * v));
        });
        return model;
    }
}
