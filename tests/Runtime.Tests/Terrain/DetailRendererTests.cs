using System.Numerics;
using SrpEngine;
using SrpEngine.Terrain;

namespace Runtime.Tests.Terrain;

public sealed class DetailRendererTests : TerrainTest
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void All_three_renderers_draw_the_same_instances_far_from_the_origin(bool usePrePass)
    {
        (Detail.usePreZPass, Detail.gpuSetting.maxCount) = (usePrePass, 7);
        var data = CreateData(height: static (x, _) => x / 200f);
        var cubes = AddCubes(data, Grid(25, 5, 2.3f));
        cubes.rotaionsOffsetY = [.. Enumerable.Range(0, 25).Select(static i => i * 17f)];
        cubes.scales = [.. Enumerable.Range(0, 20).Select(static i => 0.6f + i * 0.05f)];
        cubes.needNormal = true;
        var terrain = Show(data, new Vector3(1900.3f, 0, 1900.3f));
        Look(new Vector3(1925, 11, 1916), pitch: 50);

        var images = new List<Color32[]>();
        foreach (var (gpuFrom, instancedFrom, type) in new[]
        {
            (25, 0, typeof(TerrainDetailRendererGPU)), (26, 25, typeof(TerrainDetailRendererCPU)), (26, 26, typeof(TerrainDetailMeshRendererCPU)),
        })
        {
            (Detail.gpuDrivenThresholdCount, Detail.instaningThresoldCount) = (gpuFrom, instancedFrom);
            terrain.SetDirty(isRefreshNow: true);
            images.Add(Settle());
            Assert.IsType(type, cubes.renderer);
        }

        Assert.True(images[0].Count(static pixel => Hue(pixel) == 'r') > 800);
        Assert.All(images, image => Assert.InRange(Differences(images[0], image), 0, 10));
    }

    [Fact]
    public void The_kernel_counts_each_frame_anew_and_thins_out_tiles()
    {
        var setting = Detail.gpuSetting;
        (setting.detailLod.useLod, setting.detailLod.cameraDistance) = (true, new MinMaxFloat(20, 40));
        var data = CreateData();
        var cubes = AddCubes(data, [.. Grid(4, 2, 1, first: 8), .. Grid(16, 4, 1), .. Grid(8, 4, 1, first: 40)]);
        cubes.meshLod2 = BuiltInMeshes.Cube;
        Show(data);
        Look(new Vector3(0, 3, 0), pitch: 10, yaw: 45);
        var renderer = (TerrainDetailRendererGPU)cubes.renderer!;

        Settle();
        Assert.Equal([4, 16, 8], renderer.ReadLodSizes());
        setting.densityCulling.mulDensity = 0.5f;
        Settle();
        Assert.Equal([2, 8, 4], renderer.ReadLodSizes());
        Look(new Vector3(0, 3, 0), pitch: 10, yaw: 225);
        Settle();
        Assert.Equal([0, 0, 0], renderer.ReadLodSizes());
        Assert.Equal(0, ErrorsAfterCut(new Vector3(0, 3, 0), pitch: 10, yaw: 45));
    }

    [Theory]
    [InlineData(1022, 2)]
    [InlineData(1023, 3)]
    public void Visible_instances_fill_batches_and_the_triangle_profiler(int count, int batches)
    {
        UseGpu(false);
        var data = CreateData();
        var cubes = AddCubes(data, [.. Grid(count, 32, 0.1f), new Vector3(60, 0, 60)]);
        Show(data);
        Look(new Vector3(15, 30, 28), pitch: 90);
        Settle();

        Terrains.Instance.BeginGatherTriangles(2);
        Assert.False(Terrains.Instance.IsGatherCompleted());
        Frame.Run();

        Assert.Equal(batches, ((TerrainDetailRendererCPU)cubes.renderer!).drawBatchCount);
        Assert.True(Terrains.Instance.IsGatherCompleted());
        Assert.Equal([0, count * 12, 0, 0], Terrains.Instance.GetTriangles()!);
    }

    [Theory]
    [InlineData(3f, false, 1f, 0f)]
    [InlineData(6f, false, 1f, 4f)]
    [InlineData(50f, true, 1f, 8f)]
    [InlineData(100f, true, 0f, 8f)]
    [InlineData(256f, false, 0f, 8f)]
    [InlineData(-5f, false, 0f, 8f)]
    public void The_job_culls_and_chooses_lods_by_distance_and_size(float distance, bool useSizeCulling, float visible, float lod)
    {
        Detail.cpuSetting.densityCulling.distance.max = 256;
        Detail.cpuSetting.sizeCulling = new() { useSizeCulling = useSizeCulling, cullingNear = 50, screenSizeCulling = 0.05f };
        Look(Vector3.Zero, pitch: 0);
        var observer = new Observer();
        Show(CreateData()).terrainData!.terrainDetailCullings.AddDetailCulling([new Vector3(0, 0, distance)], new Vector3(0.5f), observer);

        Settle();

        Assert.Equal([new(-1, 0, 1), new(visible, lod, 1), new(visible, lod, 0)], observer.Results);
    }

    [Fact]
    public void Without_a_budget_one_slot_is_served_in_each_frame()
    {
        Detail.cpuSetting.isSync = false;
        var cullings = Show(CreateData()).terrainData!.terrainDetailCullings;
        Observer[] observers = [new(), new(), new()];
        var removed = cullings.AddDetailCulling([Vector3.Zero], Vector3.One, new Observer());
        cullings.RemoveDetailCulling(removed);
        Assert.Equal([0, 1, 2], observers.Select(observer => cullings.AddDetailCulling([Vector3.Zero], Vector3.One, observer)).ToArray());

        for (var frame = 0; frame < 4; frame++)
        {
            Frame.Run();
            cullings.TryCompleteJob();
        }

        Assert.Equal([2, 1, 1], observers.Select(static observer => observer.Results.Count));
        Assert.Equal(1f, observers[0].Results[1].X);
    }

    [Fact]
    public void A_partial_last_tile_is_not_merged_with_the_first_of_the_next_row()
    {
        var data = CreateData(size: 66);
        var cubes = AddCubes(data, [new Vector3(1, 0, 5), new Vector3(65, 0, 1)]);
        Show(data);

        cubes.GetOwnTiles(4, out _, out var tiles, out _);

        Assert.Equal([new Vector4(2, 0, 6, 1), new Vector4(66, 0, 2, 1)], tiles);
    }

    [Fact]
    public void Tiling_keeps_the_lists_in_step()
    {
        var data = CreateData();
        var detail = AddCubes(data, [new(3.9f, 0, 0), new(4f, 0, 0), new(-0.5f, 0, 0)]);
        (detail.scales, detail.flags) = ([1, 2, 3], [10, 20, 30]);
        Show(data, new Vector3(100, 0, 0));

        detail.GetOwnTiles(4, out var starts, out var tiles, out _);

        Assert.Equal([0, 2], starts);
        Assert.Equal([new(102, 0, 2, 2), new(106, 0, 2, 1)], tiles);
        Assert.Equal([1f, 3f, 2f], detail.scales);
        Assert.Equal([10u, 30u, 20u], detail.flags);
        Assert.Equal((99.5f, 1, -1), (detail.PositionsWS[1].X, detail.GetOwnTileIndex(2), detail.GetOwnTileIndex(3)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Details_follow_their_terrain_and_bend_away_from_a_toucher(bool useGpu)
    {
        UseGpu(useGpu);
        Detail.instaningThresoldCount = 0;
        var data = CreateData();
        AddCubes(data, Grid(1, 1, 1));
        var terrain = Show(data);
        Settle();
        terrain.Transform.Position = new Vector3(10, 0, 0);
        Look(new Vector3(30, 1.5f, 18), pitch: 35);
        Assert.Equal('r', Center());
        var upright = Settle();

        var toucher = new GameObject("Feet").AddComponent<TerrainToucher>();
        toucher.Transform.Position = new Vector3(29.6f, 0, 19.6f);
        Assert.True(Differences(upright, Settle()) > 50);
        EngineObject.DestroyNow(toucher.GameObject);
        Assert.Equal(0, Differences(upright, Settle()));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Details_stay_while_their_terrain_moves(bool useGpu)
    {
        UseGpu(useGpu);
        Detail.instaningThresoldCount = 0;
        Detail.cpuSetting.isSync = false;
        var data = CreateData();
        AddCubes(data, Grid(1, 1, 1));
        var terrain = Show(data);
        Look(new Vector3(20, 1.5f, 18), pitch: 35);
        Settle();
        Assert.Equal('r', Center());
        for (var step = 1; step < 8; step++)
        {
            terrain.Transform.Position += new Vector3(7, 0, 0);
            Camera.Transform.Position += new Vector3(7, 0, 0);
            Frame.Run();
            Assert.Equal('r', Hue(At(Display.Screen, 0.5f, 0.5f)));
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Details_stay_while_their_renderers_are_replaced(bool usePrePass)
    {
        (Detail.cpuSetting.isSync, Detail.usePreZPass, Detail.instaningThresoldCount) = (false, usePrePass, 0);
        var data = CreateData();
        AddCubes(data, [new Vector3(60, 0, 60)]);
        AddCubes(data, Grid(1, 1, 1));
        Show(data);
        Look(new Vector3(20, 8, 20), pitch: 90);
        Settle();
        foreach (var useGpu in new[] { true, false, true })
        {
            UseGpu(useGpu);
            Terrains.Instance.RefreshTerrains();
            for (var frame = 0; frame < 5; frame++)
            {
                Frame.Run();
                Assert.Equal('r', Hue(At(Display.Screen, 0.5f, 0.5f)));
            }
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Details_do_not_lag_behind_a_terrain_that_moves_late_in_the_frame(bool useGpu)
    {
        UseGpu(useGpu);
        Detail.instaningThresoldCount = 0;
        var data = CreateData();
        AddCubes(data, Grid(1, 1, 1));
        var terrain = Show(data);
        Look(new Vector3(20, 8, 20), pitch: 90);
        Settle();
        terrain.GameObject.AddComponent<LateMover>();
        Camera.GameObject.AddComponent<LateMover>();
        for (var frame = 0; frame < 4; frame++)
        {
            Frame.Run();
            Assert.Equal('r', Hue(At(Display.Screen, 0.5f, 0.5f)));
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Of_two_terrains_with_one_asset_the_newest_shows_it(bool useGpu)
    {
        UseGpu(useGpu);
        Detail.instaningThresoldCount = 0;
        var data = CreateData();
        AddCubes(data, Grid(1, 1, 1));
        var old = Show(data);
        Look(new Vector3(20, 8, 20), pitch: 90);
        Assert.Equal('r', Center());

        EngineObject.Destroy(old.GameObject);
        var next = Show(data);
        Assert.Equal('r', Center());
        var last = Show(data, new Vector3(100, 0, 0), "Last");
        Assert.Equal('b', Center());
        data.terrainLayers[0].layerPath = data.detailLayers[0].layerPath = next.Name;
        EngineObject.DestroyNow(last.GameObject);
        Assert.Equal('r', Center());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Details_are_lit_by_a_lantern(bool useGpu)
    {
        UseGpu(useGpu);
        Detail.instaningThresoldCount = 0;
        SceneEnvironment.AmbientSky = Color.Black;
        var data = CreateData();
        AddCubes(data, Grid(1, 1, 1));
        Show(data);
        Look(new Vector3(20, 3, 19.9f), pitch: 85);
        Settle();
        var dark = At(Display.Screen, 0.5f, 0.5f);

        var lantern = new GameObject("Lantern").AddComponent<Light>();
        (lantern.Type, lantern.Range, lantern.Intensity) = (LightType.Point, 10, 5);
        lantern.Transform.Position = new Vector3(20, 3, 20);
        Settle();
        Assert.True(At(Display.Screen, 0.5f, 0.5f).R > dark.R + 50);
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 0)]
    [InlineData(false, 9)]
    public void Details_are_hidden_with_the_ground_that_they_grow_on(bool useGpu, int instancedFrom)
    {
        UseGpu(useGpu);
        Detail.instaningThresoldCount = instancedFrom;
        var data = CreateData();
        AddCubes(data, Grid(1, 1, 1));
        var terrain = Show(data);
        var rock = Box(default, Vector3.One, Lit(Color.White));
        rock.Name = data.detailLayers[0].layerPath = "Rock";
        data.detailLayers[0].layerObject = rock;
        terrain.SetDirty(isRefreshNow: true);
        Look(new Vector3(20, 8, 20), pitch: 90);
        Assert.Equal('r', Center());
        rock.SetActive(false);
        RunFrames(20);
        Assert.NotEqual('r', Center());
        rock.SetActive(true);
        RunFrames(20);
        Assert.Equal('r', Center());
    }

    [Theory]
    [InlineData(0)]
    [InlineData(10000)]
    public void Details_stay_on_the_screen_while_others_come_and_go(int budget)
    {
        UseGpu(false);
        Detail.instaningThresoldCount = 0;
        var data = CreateData();
        var cubes = AddCubes(data, Grid(1, 1, 1));
        Show(data);
        Look(new Vector3(20, 8, 20), pitch: 90);
        Assert.Equal('r', Center());

        (Detail.cpuSetting.isSync, Detail.cpuSetting.maxStrideCost) = (false, budget);
        var cullings = data.terrainDetailCullings;
        for (var others = 0; others < 3; others++)
        {
            var other = cullings.AddDetailCulling([Vector3.Zero], Vector3.One, new Observer());
            for (var frame = 0; frame < 12; frame++)
            {
                if (frame == 6 && others > 0)
                    cullings.RemoveDetailCulling(other);
                Cull();
                Assert.Equal('r', Hue(At(Display.Screen, 0.5f, 0.5f)));
            }
        }
        Look(new Vector3(40, 8, 40), pitch: 90);
        for (var frame = 0; frame < 6; frame++)
            Cull();
        Assert.Equal(0, ((TerrainDetailRendererCPU)cubes.renderer!).drawBatchCount);

        void Cull()
        {
            Frame.Run();
            cullings.TryCompleteJob();
        }
    }

    [Fact]
    public void Details_appear_after_a_cut_although_another_terrain_goes()
    {
        UseGpu(false);
        Detail.instaningThresoldCount = 0;
        var data = CreateData();
        AddCubes(data, Grid(1, 1, 1));
        Show(data);
        var cave = Show(CreateData(), new Vector3(0, -100, 0), "Cave");
        Look(new Vector3(40, 8, 40), pitch: 90);
        Settle();
        Look(new Vector3(20, 8, 20), pitch: 90);
        Frame.Run();
        cave.GameObject.SetActive(false);
        Assert.Equal('r', Center());
    }

    [Theory]
    [InlineData(0, 8, 'r')]
    [InlineData(1, 8, 'g')]
    [InlineData(1, 3, 'r')]
    public void Parts_of_a_mesh_with_little_alpha_shrink_away_first(float fadeByAlpha, float height, char expected)
    {
        var data = CreateData();
        var prefab = AddCubes(data, Grid(1, 1, 1)).prefab!;
        var mesh = Mesh.Combine([(BuiltInMeshes.Cube, Matrix4.Identity)]);
        mesh.SetColors(Enumerable.Repeat(new Color(1, 1, 1, 0.5f), mesh.VertexCount).ToArray());
        prefab.GetComponent<MeshFilter>()!.SharedMesh = mesh;
        var material = prefab.GetComponent<MeshRenderer>()!.SharedMaterial!;
        material.SetFloat("_FadeStart", 9);
        material.SetFloat("_FadeEnd", 11);
        material.SetFloat("_FadeByAlpha", fadeByAlpha);
        Show(data);
        Look(new Vector3(20, height, 20), pitch: 90);
        Assert.Equal(expected, Center());
    }

    [Fact]
    public void A_material_that_cannot_be_drawn_indirectly_is_drawn_all_the_same()
    {
        var data = CreateData();
        AddCubes(data, Grid(1, 1, 1)).prefab!.GetComponent<MeshRenderer>()!.SharedMaterial = Lit(new Color(1, 0, 0));
        Show(data);
        Look(new Vector3(20, 1.5f, 18), pitch: 35);
        Assert.Equal('r', Center());
    }

    private sealed class LateMover : Behaviour
    {
        protected override void OnLateFrame() => Transform.Position += new Vector3(2, 0, 0);
    }

    private sealed class Observer : ITerrainDetailObserver
    {
        public List<Vector3> Results { get; } = [];

        public int OnCullingInvoke(ReadOnlySpan<Vector3> visibleLists, int offset, int length)
        {
            Results.Add(visibleLists[offset]);
            return 1;
        }
    }
}
