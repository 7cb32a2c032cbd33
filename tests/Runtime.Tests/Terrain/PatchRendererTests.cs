using System.Numerics;
using SrpEngine;
using SrpEngine.Terrain;

namespace Runtime.Tests.Terrain;

public sealed class PatchRendererTests : TerrainTest
{
    private static float Hills(int x, int z) => 0.3f + 0.15f * MathF.Sin(x * 0.4f) + 0.15f * MathF.Cos(z * 0.3f);

    [Theory]
    [InlineData(64f, 16, false, 128)]
    [InlineData(64f, 16, true, 128)]
    [InlineData(70f, 16, false, 128)] // a partial last row and column
    [InlineData(64f, 1, false, 128)]  // more patches than half floats can number
    [InlineData(64f, 8, false, 3)]    // more patches than one draw takes
    public void Both_renderers_draw_the_same_ground(float size, int patchSize, bool usePrePass, int maxPatches)
    {
        (Patch.usePreZPass, Patch.cpuTerrainMaxPatch) = (usePrePass, maxPatches);
        new GameObject("Sun").AddComponent<Light>().Type = LightType.Directional;
        SceneEnvironment.AmbientSky = new Color(0.4f, 0.4f, 0.4f);
        var data = CreateData(size, patchSize, Hills);
        Show(data);
        Look(new Vector3(35, 50, -15), pitch: 48);

        var gpu = Settle();
        Assert.IsType<TerrainLayerRendererGPU>(data.terrainLayers[0].terrainRenderer);
        UseGpu(false);
        var cpu = Settle();

        Assert.IsType<TerrainLayerRendererCPUInstance>(data.terrainLayers[0].terrainRenderer);
        Assert.InRange(cpu.Count(static pixel => Hue(pixel) == 'g'), cpu.Length / 3, cpu.Length - 100);
        Assert.InRange(Differences(gpu, cpu), 0, 3);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_ground_fills_the_view_that_a_script_gives_the_camera(bool useGpu)
    {
        UseGpu(useGpu);
        Show(CreateData(height: Hills));
        Look(new Vector3(35, 50, -15), pitch: 48);
        var expected = Settle();
        Camera.WorldToCamera = Camera.WorldToCamera;
        Look(new Vector3(500, 5, 400), pitch: 0, yaw: 120);
        Assert.Equal(expected, Settle());

        Camera.ResetWorldToCamera();
        (Camera.Orthographic, Camera.OrthographicSize) = (true, 20);
        Look(new Vector3(32, 100, 32), pitch: 90);
        Assert.All(Settle(), static pixel => Assert.Equal('g', Hue(pixel)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Two_terrains_are_drawn_where_their_colliders_are_also_after_moving(bool useGpu)
    {
        UseGpu(useGpu);
        var moved = Show(CreateData(height: Hills));
        Show(CreateData(height: static (_, _) => 0.75f), new Vector3(0, 0, 200), "Plateau");
        Settle();
        moved.Transform.Position = new Vector3(300, 5, 0);

        foreach (var (point, height) in new[] { (new Vector3(364 - 0.5f, 0, 63.5f), 5 + 20 * Hills(64, 64)), (new Vector3(20, 0, 220), 15f) })
        {
            Assert.True(Physics.Raycast(point + new Vector3(0, 100, 0), -Vector3.UnitY, out var hit));
            Assert.Equal(height, hit.Point.Y, 0.8f);

            // The ground shows only if it lies in the few centimetres between the clip planes.
            (Camera.Near, Camera.Far, Camera.FieldOfView) = (0.98f, 1.02f, 1);
            Look(hit.Point + Vector3.UnitY, pitch: 90);
            Assert.Equal('g', Center());
        }
    }

    [Theory]
    [InlineData(true, "Terrain(Clone)")]
    [InlineData(false, "Terrain(Clone)")]
    [InlineData(false, "Terrain")]
    public void Each_instance_of_a_prefab_shows_the_ground_and_its_details(bool useGpu, string name)
    {
        UseGpu(useGpu);
        var data = CreateData();
        AddCubes(data, [new Vector3(30, 0, 30)]);
        var prefab = new GameObject("Terrain");
        prefab.SetActive(false);
        prefab.AddComponent<SRPTerrain>().terrainData = data;

        var first = Spawn(100);
        Assert.Equal("gr", Seen(100));
        Spawn(300);
        Assert.Equal("gr", Seen(300));
        EngineObject.DestroyNow(first);
        Assert.Equal("gr", Seen(300));

        GameObject Spawn(float x)
        {
            var instance = EngineObject.Instantiate(prefab);
            instance.Name = name;
            instance.Transform.Position = new Vector3(x, 0, 0);
            instance.SetActive(true);
            return instance;
        }

        string Seen(float x)
        {
            Look(new Vector3(x + 20, 10, 20), pitch: 90);
            var ground = Center();
            Look(new Vector3(x + 30, 10, 30), pitch: 90);
            return $"{ground}{Center()}";
        }
    }

    [Theory]
    [InlineData(90f, 0f)]
    [InlineData(80f, 90f)]
    public void A_steep_view_of_the_cpu_renderer_has_no_holes(float pitch, float yaw)
    {
        UseGpu(false);
        Show(CreateData(size: 256));
        Look(new Vector3(128, 60, 128), pitch, yaw);

        Assert.DoesNotContain(Settle(), static pixel => Hue(pixel) != 'g');
    }

    [Fact]
    public void Patches_of_different_mesh_lods_leave_no_cracks()
    {
        TestDisplay.Resize(320, 240);
        Patch.useMeshLod = true;
        Patch.patchMeshLods = [Lod(0, 0, 99), Lod(2, 38, 99), Lod(4, 48, 99)];
        var random = new Random(1);
        var data = CreateData(size: 128, height: (_, _) => random.NextSingle() * 0.15f, resolution: 129);
        Show(data);
        Look(new Vector3(64, 30, 50), pitch: 65);

        var image = Settle();

        var batches = ((TerrainLayerRendererGPU)data.terrainLayers[0].terrainRenderer!).ReadBatchSizes();
        Assert.All(batches[..3], static count => Assert.True(count > 0));
        Assert.InRange(batches.Sum(), 1, 40);
        Assert.DoesNotContain(image, static pixel => Hue(pixel) != 'g');
    }

    [Theory]
    [InlineData(new[] { 0, 1, 2 }, new[] { 50, 100, 200 }, new[] { 30, 20, 20 }, null, "32 16 8")]
    [InlineData(new[] { 0, 6 }, new[] { 50, 100 }, new[] { 30, 20 }, null, "32")]
    [InlineData(new[] { -1 }, new[] { 50 }, new[] { 30 }, "等级设置无效", "32")]
    [InlineData(new[] { 1, 1 }, new[] { 50, 100 }, new[] { 30, 20 }, "level必须从小到大", "32")]
    [InlineData(new[] { 1, 2 }, new[] { 50, 50 }, new[] { 30, 20 }, "cameraDistance必须从小到大", "32")]
    [InlineData(new[] { 1, 2 }, new[] { 50, 100 }, new[] { 10, 20 }, "height必须从大到小", "32")]
    public void Invalid_mesh_lods_fall_back_to_the_finest_mesh(int[] levels, int[] distances, int[] heights, string? error, string resolutions)
    {
        Patch.useMeshLod = true;
        Patch.patchMeshLods = [.. levels.Select((level, i) => Lod(level, distances[i], heights[i]))];
        var data = CreateData(patchSize: 48);
        Show(data);

        Frame.Run();

        Assert.Equal(resolutions.Split(' ').Select(static quads => $"PatchMesh_48_{quads}"), data.terrainLayers[0].terrainRenderer!.patchLodMeshs.Select(static mesh => mesh.Name));
        if (error is not null)
            Assert.Contains(error, Assert.Single(TakeErrors()));
    }

    [Fact]
    public void The_kernel_drops_patches_behind_a_ridge()
    {
        var data = CreateData(size: 128, patchSize: 8, height: static (_, z) => z is > 4 and < 8 ? 1f : 0f);
        Show(data);
        Look(new Vector3(64, 4, 0), pitch: 0);
        Settle();
        var renderer = (TerrainLayerRendererGPU)data.terrainLayers[0].terrainRenderer!;
        var inFrustum = renderer.ReadBatchSizes().Sum();

        Pipeline.cullingSetting.hiz.useHiz = true;

        Assert.Equal('g', Center());
        Assert.InRange(renderer.ReadBatchSizes().Sum(), 1, inFrustum / 2);
        Assert.Equal(0, ErrorsAfterCut(new Vector3(64, 40, 0), pitch: 40));
    }

    [Theory]
    [InlineData(true, "ids", 'r')]
    [InlineData(false, "ids", 'r')]
    [InlineData(true, "maps", 'g')]
    [InlineData(true, "hole", 'b')]
    [InlineData(false, "hole", 'b')]
    [InlineData(false, "caustics", 'g')]
    [InlineData(true, "lightmap", 'r')]
    [InlineData(false, "lightmap", 'r')]
    [InlineData(true, "missing lightmap", 'g')]
    public void The_optional_textures_reach_the_shader(bool useGpu, string feature, char hue)
    {
        UseGpu(useGpu);
        Patch.usePreZPass = true;
        var data = CreateData();
        var (layer, splats) = (data.terrainLayers[0], data.terrainSplats.splatItemList);
        switch (feature)
        {
            case "ids":
                splats.AddRange([.. Enumerable.Repeat(splats[0], 14), new() { splatTexture = Solid(255, 0, 0) }]);
                (layer.splatIdTexture, layer.splatControlTexture) = (Solid(3, 4, 15, 5, linear: true), Solid(0, 255, 0, linear: true));
                break;
            case "maps": (splats[0].normalMap, splats[0].maskMap, data.heightmap.normalmap) = (Solid(128, 128, 255), Solid(0, 255, 0), Solid(128, 255, 128, linear: true)); break;
            case "hole": layer.maskTexture = Solid(0, 0, 0, alpha: 0); break;
            case "caustics": (layer.maskTexture, data.enableCausticsTex, data.causticsTex) = (Solid(255, 0, 0), true, Texture2D.White); break;
            default:
                splats[0].splatTexture = Solid(200, 255, 0);
                LightmapTable.Lightmaps = [new Lightmap { Color = Texture2D.Red, ShadowMask = Texture2D.White }];
                (data.lightmapIndex, data.enableShadowMask) = (feature == "lightmap" ? 0 : 3, true);
                break;
        }
        Show(data);
        Look(new Vector3(32, 20, 32), pitch: 80);

        Assert.Equal(hue, Center());
    }

    private static PatchMeshLod Lod(int level, float distance, float height) => new() { level = level, cameraDistance = distance, height = height };
}
