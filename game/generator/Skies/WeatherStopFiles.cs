namespace Generator;

/// <summary>The assets of the weather stop: the court's floor with four lightmaps, the meshes of sky and rain, and their textures.</summary>
public static class WeatherStopFiles
{
    private const int LightmapSize = 256;
    private const float LightmapMetres = 36f;

    // Above the slabs of the path, which would otherwise shade the plane that is baked.
    private const float BakeHeight = 0.1f;

    public static void Write(string folder)
    {
        SkyTextures.Write(folder);
        Dome().Save(folder);
        var rain = new Model("rain") { Finish = Finish.Hills };
        rain.Turned(8, (0f, -1f), (1f, 0f), (0f, 1f));
        rain.Smooth();
        rain.Save(folder);

        DeepPondFiles.Write(Path.Combine(folder, "pond"));
        var floor = DeepPondFiles.WithHole("floor", Grounds.Court());
        floor.Smooth();
        ProjectLightmap(floor);
        floor.Save(folder, cell: 7f);
        BakeFloor(Path.Combine(folder, "floor"));
    }

    /// <summary>A hemisphere with a skirt, finer towards the horizon, where a sky changes fastest. Its v runs from there to the zenith.</summary>
    private static Model Dome()
    {
        var dome = new Model("dome") { Finish = Finish.Hills, Crease = 80f };
        dome.Sheet(40, 20, (u, v) =>
        {
            var height = MathF.Pow(MathF.Max(v - 0.05f, 0f) / 0.95f, 2f) * 0.999f;
            var (y, radius) = MathF.SinCos(v == 0f ? -0.6f : height * MathF.PI / 2f);
            var (sin, cos) = MathF.SinCos(u * MathF.Tau);
            return new Corner(new Vector3(sin * radius, y, cos * radius), new Vector2(u, 0.01f + 0.98f * height));
        });
        dome.Smooth();
        return dome;
    }

    private static void ProjectLightmap(Model model)
    {
        for (var i = 0; i < model.Facets.Count; i++)
        {
            var facet = model.Facets[i];
            model.Replace(i, facet with { A = Project(facet.A), B = Project(facet.B), C = Project(facet.C) });
        }

        static Corner Project(Corner corner) => corner with { LightmapUv = new Vector2(corner.Position.X, corner.Position.Z - 1f) / LightmapMetres + new Vector2(0.5f) };
    }

    private static void BakeFloor(string pathPrefix)
    {
        var plane = new Model("plane");
        plane.Sheet(1, 1, (u, v) => new Corner(new Vector3((u - 0.5f) * (LightmapMetres - 0.5f), BakeHeight, (v - 0.5f) * (LightmapMetres - 0.5f) + 1f), Vector2.Zero));
        plane.Smooth();
        ProjectLightmap(plane);

        var occluders = Grounds.Surroundings();
        occluders.Add(Grounds.Garden(), Vector3.Zero);

        new LightmapBaker(plane, LightmapSize, occluders).WriteLightmap(
            pathPrefix,
            Lighting(new Vector3(0.035f, 0.055f, 0.13f), lanterns: 1f),
            Lighting(new Vector3(0.24f, 0.21f, 0.33f), lanterns: 0.3f),
            Lighting(new Vector3(0.4f, 0.5f, 0.7f), lanterns: 0f),
            Lighting(new Vector3(0.22f, 0.16f, 0.29f), lanterns: 0.6f));

        // The lanterns' own lights stay real time; only their glow on the paving is baked, from above their roofs.
        BakedLighting Lighting(Vector3 sky, float lanterns) => new(sky, sky * new Vector3(0.4f, 0.3f, 0.2f), Vector3.UnitY,
            [.. Grounds.StoneLanterns.Select(foot => new BakedPointLight(foot + new Vector3(0f, 3f, 0f), new Vector3(3f, 1.3f, 0.36f) * lanterns, 9f))]);
    }
}
