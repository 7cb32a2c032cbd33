/*
 * Assembles walls, lanterns, a rock and furniture into one model and bakes its light. Write
 * depends on its order: the unwrapping gives the corners the lightmap coordinates that both the
 * saved model and the baker need. Day and night share this one unwrapping and end up side by side
 * in the same images.
 */
namespace Generator;

/// <summary>The yard of the lighting stop: one static model with its lightmaps for day and night.</summary>
public static class LightingStopFiles
{
    private const int LightmapSize = 768;
    /// <summary>
    /// A texel covers 6.25 cm. At a higher density the charts may no longer fit, and Unwrap then
    /// throws.
    /// </summary>
    private const float TexelsPerMetre = 16f;
    private const float WallLength = 3.5f;
    /// <summary>
    /// Three wall pieces make up a side, so the walls stand 5.25 m from the centre.
    /// </summary>
    private const float HalfSize = 1.5f * WallLength;

    // The scene file has a sun and lantern lights with the same values, for whatever isn't lightmapped.
    private static readonly Vector3 SunAngles = new(38f, 62f, 0f);
    private static readonly Vector3[] LanternPositions = [new(-2.4f, 0f, 3.4f), new(3.4f, 0f, 0.6f)];
    private static readonly Vector3 LanternColor = new Vector3(1f, 0.43f, 0.12f) * 5f;

    public static void Write(string folder)
    {
        var yard = BuildYard();
        yard.Smooth();
        LightmapUnwrapper.Unwrap(yard, LightmapSize, TexelsPerMetre);
        yard.Save(folder);

        var towardsSun = Vector3.Transform(-Vector3.UnitZ, Rotations.Euler(SunAngles));
        BakedPointLight[] lanterns = [.. LanternPositions.Select(foot => new BakedPointLight(foot + new Vector3(0f, 1.35f, 0f), LanternColor, 8f))];
        var day = new BakedLighting(new Vector3(0.5f, 0.62f, 0.85f), new Vector3(0.2f, 0.16f, 0.12f), towardsSun, []);
        // The sun's direction affects the shadow mask alone, so night can reuse it. The lanterns
        // are baked into the night's lightmap, while day has no point lights.
        var night = new BakedLighting(new Vector3(0.04f, 0.06f, 0.15f), new Vector3(0.025f, 0.015f, 0.012f), towardsSun, lanterns);
        new LightmapBaker(yard, LightmapSize).Write(Path.Combine(folder, yard.Name), day, night);
    }

    private static Model BuildYard()
    {
        var yard = new Model("yard") { Finish = Finish.Paving };
        yard.Sheet(1, 1, (u, v) =>
        {
            // The ground reaches 6.75 m to +z but 10.8 m to −z, where the yard has no wall.
            var at = new Vector2(u * 2f - 1f, v * 2.6f - 1.6f) * (HalfSize + 1.5f);
            return new Corner(new Vector3(at.X, 0f, at.Y), at);
        });

        for (var i = -1; i <= 1; i++)
        {
            var wall = Walls.Plain("wall", i == 0 ? 0f : 1.7f);
            yard.Add(i == 0 ? Walls.Moon() : wall, new Vector3(i * WallLength, 0f, HalfSize));
            yard.Add(i == 0 ? Walls.Moon() : wall, new Vector3(-HalfSize, 0f, i * WallLength), -90f);
            yard.Add(wall, new Vector3(HalfSize, 0f, i * WallLength), 90f);
        }

        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            yard.Add(Walls.Corner(), new Vector3(side * HalfSize, 0f, HalfSize));
            yard.Add(Walls.Corner(), new Vector3(side * HalfSize, 0f, -HalfSize - 0.35f)); // Covers the open end of the wall.
        }

        // The baked lights use the same positions, 1.35 m higher, so moving a foot moves both
        // stone and light.
        foreach (var foot in LanternPositions) yard.Add(Lanterns.Stone(), foot);
        yard.Add(Stones.Rock("rock", new Vector3(1.6f, 1.1f, 1.2f), 4), new Vector3(-3.9f, 0f, 4f), 20f);
        yard.Add(Furniture.Bench(), new Vector3(2.2f, 0f, -0.9f), -70f);
        yard.Add(Furniture.TeaTable(), new Vector3(-1.4f, 0f, 1.2f), 30f);
        return yard;
    }
}
