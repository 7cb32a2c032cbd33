using System.Numerics;
using SrpEngine;
using SrpEngine.LOD;

namespace Runtime.Tests.Render.Visibility;

public sealed class SceneCullerTests : SceneLodTest
{
    [Theory]
    [InlineData(false, true)]
    [InlineData(false, false)]
    [InlineData(true, true)]
    public void Renderers_get_the_level_of_their_screen_size_and_everything_is_restored(bool onGpu, bool estimatesSize)
    {
        (Settings.useGPUDriven, SceneLod.useEvalute, Settings.cpuCullingSetting.sync) = (onGpu, estimatesSize, false);
        Pipeline.optimizeSetting.useForwardMidLod = true;
        MeshRenderer[] cubes = [AddModel(5), AddModel(25), AddModel(60), AddModel(200)];
        Map.SetActive(true);

        Frame.Run();
        Assert.All(cubes, cube => Assert.Equal(0, LevelOf(cube)));
        RunUntil(() => cubes.Select(LevelOf).SequenceEqual([0, 1, 2, -1]));
        Assert.Equal(2, Loader.Requests);
        Assert.Equal(0, Allocated(Frame.Run));

        Settings.analyze.off = true;
        Frame.Run();
        Assert.All(cubes, cube => Assert.Equal((0, ShadowedLayers), (LevelOf(cube), cube.RenderingLayerMask)));
        EngineObject.DestroyNow(Map);
        Assert.Empty(Loader.Lent);
    }

    [Fact]
    public void Distant_renderers_get_cheaper_materials_passes_and_their_levels_lightmaps()
    {
        var (full, mid, low) = (Flat(Color.White), Flat(Color.White), Flat(Color.White));
        Data.materialInfos.Add(new MaterialInfo { originalMaterial = full, lowMaterials = [mid, low] });
        Data.lightMapTextures = [new() { lightmapColors = [Texture2D.White, null, Texture2D.Gray] }, new() { lightmapColors = [Texture2D.Red] }];
        Settings.cpuCullingSetting.materialSetting = new() { openLowMaterial = true, minDistance = 10, midScreenSize = 0.05f, lowScreenSize = 0.02f };
        Pipeline.optimizeSetting.useForwardMidLod = true;
        MeshRenderer[] cubes = [AddModel(5, full), AddModel(25, full), AddModel(60, full)];
        Data.lightMapInfos[2] = new() { lightMapInfos = [new() { lightMapIndex = -1 }, new(), new() { lightmapScaleOffset = new(0.5f) }] };
        Map.SetActive(true);

        RunFrames(3);
        Assert.Equal([full, mid, low], cubes.Select(cube => cube.SharedMaterial));
        Assert.Equal([5u, 5u, 12u], cubes.Select(cube => cube.RenderingLayerMask));
        Assert.Equal((Texture2D.Red, new Vector4(0.5f)), (LightmapTable.Find(cubes[2].LightmapIndex)?.Color, cubes[2].LightmapScaleOffset));
        var copy = EngineObject.Instantiate(cubes[2]);
        Assert.Equal((0, full, ShadowedLayers, -1), (LevelOf(copy), copy.SharedMaterial, copy.RenderingLayerMask, copy.LightmapIndex));

        SceneLod.Enabled = false;
        Assert.All(cubes, cube => Assert.Equal((full, 0, -1), (cube.SharedMaterial, cube.SortingOrder, cube.LightmapIndex)));
        EngineObject.DestroyNow(Map);
        Assert.DoesNotContain(LightmapTable.Lightmaps, lightmap => lightmap?.Color == Texture2D.Red);
    }

    [Fact]
    public void The_GPU_culler_hides_what_is_behind_a_wall_or_the_camera_unless_its_shadow_may_show()
    {
        Settings.useGPUDriven = Pipeline.cullingSetting.hiz.useHiz = true;
        Box(Vector3.Zero, new Vector3(30, 30, 1), Lit(Color.White));
        var (occluded, behind) = (AddModel(15), AddModel(-15));
        Map.SetActive(true);
        RunUntil(() => occluded.ForceRenderingOff && behind.ForceRenderingOff);

        Pipeline.shadow.isSupportShadow = true;
        RunUntil(() => !occluded.ForceRenderingOff && !behind.ForceRenderingOff);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Models_out_of_view_cast_their_shadow_with_the_mesh_of_their_distance(bool onGpu, bool cullsSize)
    {
        (Settings.useGPUDriven, Pipeline.cullingSetting.sizeCulling.useSize) = (onGpu, cullsSize);
        (Pipeline.shadow.isSupportShadow, Pipeline.shadow.shadowDistance) = (true, 100);
        MeshRenderer[] cubes = [AddModel(-5), AddModel(-25), AddModel(-60)];
        Map.SetActive(true);
        RunUntil(() => cubes.Select(LevelOf).SequenceEqual([0, 1, 2]));
    }

    [Fact]
    public void A_cell_hides_renderers_until_the_camera_leaves_it_even_outside_the_frustum()
    {
        MeshRenderer[] cubes = [AddModel(5), AddModel(6), AddModel(-9), AddModel(7)];
        AddCell(1, 0, 0);
        Map.SetActive(true);
        RunFrames(3);
        Assert.Equal([0, -1, -1, 0], cubes.Select(LevelOf));

        // All of them at once, however few are updated in a frame.
        (Settings.cpuCullingSetting.sync, Settings.cpuCullingSetting.updateSceneObjPerFrame) = (false, 1);
        Camera.Transform.Position += new Vector3(0, 1.5f, 0);
        Frame.Run();
        Assert.Equal([0, 0, 0, 0], cubes.Select(LevelOf));
    }

    [Fact]
    public void A_failed_load_is_tried_again_after_a_pause()
    {
        var cube = AddModel(25);
        Loader.Fails = true;
        Map.SetActive(true);
        RunFrames(20);
        Assert.Equal((0, 1), (LevelOf(cube), Loader.Requests));

        Loader.Fails = false;
        RunFrames((int)(SceneLodMeshPool.RetryDelay / Time.DeltaTime));
        Assert.Equal((1, 2), (LevelOf(cube), Loader.Requests));
    }

    [Fact]
    public void A_reduced_mesh_that_a_script_has_destroyed_is_loaded_again_and_both_go_back()
    {
        var cube = AddModel(25);
        Map.SetActive(true);
        RunUntil(() => LevelOf(cube) == 1);
        EngineObject.DestroyNow(Loader.Lent[0]);
        Camera.Transform.Position += new Vector3(0, 0, 21);
        RunUntil(() => LevelOf(cube) == 0);
        Camera.Transform.Position -= new Vector3(0, 0, 21);
        RunUntil(() => LevelOf(cube) == 1);
        Assert.Single(Loader.Lent);
        SRPEngine.DisposeEngine();
        Assert.Equal((2, 0), (Loader.Requests, Loader.Lent.Count));
    }

    [Theory]
    [InlineData("object", "Transform结点数量对不上")]
    [InlineData("group", "rootIndex超出范围")]
    [InlineData("renderer", "MeshRenderer组件丢失")]
    [InlineData("lightmaps", "LightMapInfos数量对不上")]
    [InlineData("mesh", "has another mesh")]
    [InlineData("levels", "lacks the mesh levels")]
    public void Data_that_does_not_fit_the_scene_is_refused(string missing, string message)
    {
        var (first, second) = (AddModel(25), AddModel(25));
        Action damage = missing switch
        {
            "object" => () => EngineObject.DestroyNow(second.GameObject),
            "group" => () => Data.keyList[1] = SRPSceneData.PackKey(9, 0),
            "renderer" => () => EngineObject.DestroyNow(second),
            "lightmaps" => () => Data.lightMapInfos.RemoveAt(1),
            "mesh" => () => second.GetComponent<MeshFilter>()!.SharedMesh = new Mesh { Vertices = new Vector3[3], Triangles = [0, 1, 2] },
            _ => () => Data.indexMap[1] = 5,
        };
        damage();
        Settings.analyze.off = true;
        Map.SetActive(true);
        RunFrames();
        Assert.Empty(TakeErrors());
        Settings.analyze.off = false;
        foreach (var onGpu in new[] { false, true })
        {
            Settings.useGPUDriven = onGpu;
            RunFrames();
            Assert.Single(TakeErrors(), error => error.Contains(message));
            Assert.Equal(0, LevelOf(first));
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Objects_the_map_and_the_engine_may_go_while_results_are_under_way(bool onGpu)
    {
        (Settings.useGPUDriven, Settings.cpuCullingSetting.sync) = (onGpu, false);
        var (doomed, other) = (AddModel(60), AddModel(25));
        Map.SetActive(true);
        Frame.Run();
        EngineObject.DestroyNow(doomed.GameObject);
        RunUntil(() => LevelOf(other) == 1);

        SRPEngine.DisposeEngine();
        Assert.Empty(Loader.Lent);
        Assert.Equal(0, LevelOf(other));
        EngineObject.DestroyNow(Map);
        RunFrames(3);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Destroyed_moved_and_replaced_models_change_nothing_for_the_others(bool onGpu)
    {
        Settings.useGPUDriven = onGpu;
        var (doomed, moved, ruin, last) = (AddModel(25), AddModel(25), AddModel(25), AddModel(60));
        Map.SetActive(true);
        RunUntil(() => LevelOf(last) == 2);

        EngineObject.DestroyNow(doomed.GameObject);
        moved.Transform.Parent = null;
        ruin.GetComponent<MeshFilter>()!.SharedMesh = new Mesh { Name = "ruin 9", Vertices = new Vector3[3], Triangles = [0, 1, 2], Bounds = new(default, Vector3.One) };
        foreach (var restart in (Action[])[Pipeline.MarkDirty, () => Map.SetActive(false), () => Settings.useGPUDriven = !onGpu])
        {
            restart();
            Map.SetActive(true);
            RunFrames(2);
            RunUntil(() => (LevelOf(moved), LevelOf(ruin), LevelOf(last)) == (1, 9, 2));
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_mesh_and_a_tint_that_a_script_has_set_stay(bool whileFar)
    {
        var (full, low) = (Flat(Color.White), Flat(Color.White));
        Data.materialInfos.Add(new MaterialInfo { originalMaterial = full, lowMaterials = [low, low] });
        Settings.cpuCullingSetting.materialSetting = new() { openLowMaterial = true, minDistance = 10, midScreenSize = 1, lowScreenSize = 1 };
        var cube = AddModel(25, full);
        Map.SetActive(true);
        var near = Camera.Transform.Position + new Vector3(0, 0, 21);
        var far = Camera.Transform.Position;
        GoTo(far);
        Assert.Equal((1, low), (LevelOf(cube), cube.SharedMaterial));
        GoTo(near);
        Assert.Equal((0, full, 0), (LevelOf(cube), cube.SharedMaterial, cube.SortingOrder));

        GoTo(whileFar ? far : near);
        var ruin = cube.GetComponent<MeshFilter>()!.SharedMesh = new Mesh { Name = "ruin 9" };
        var tinted = cube.Material;
        foreach (var place in new[] { near, far, near, far })
        {
            Assert.Equal((ruin, tinted), (cube.GetComponent<MeshFilter>()!.SharedMesh, cube.SharedMaterial));
            GoTo(place);
        }

        void GoTo(Vector3 place)
        {
            Camera.Transform.Position = place;
            RunFrames(3);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_a_script_reads_far_away_it_can_put_back(bool onGpu)
    {
        var (full, low) = (Flat(Color.White), Flat(Color.White));
        Data.materialInfos.Add(new MaterialInfo { originalMaterial = full, lowMaterials = [low, low] });
        Settings.cpuCullingSetting.materialSetting = new() { openLowMaterial = true, minDistance = 10, midScreenSize = 1, lowScreenSize = 1 };
        Settings.useGPUDriven = onGpu;
        var cube = AddModel(25, full);
        var filter = cube.GetComponent<MeshFilter>()!;
        Map.SetActive(true);
        RunUntil(() => LevelOf(cube) == 1);
        MeshFilter.MeshState.NoteReading(filter);
        Renderer.MaterialsState.NoteReading(cube);
        var (mesh, material) = (filter.SharedMesh, cube.SharedMaterial);
        (filter.SharedMesh, cube.SharedMaterial) = (new Mesh { Name = "ruin 9" }, Flat(Color.Black));
        RunFrames(3);
        (filter.SharedMesh, cube.SharedMaterial) = (mesh, material);
        RunFrames(3);
        Camera.Transform.Position += new Vector3(0, 0, 21);
        RunUntil(() => (LevelOf(cube), cube.SharedMaterial) == (0, full));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Models_that_scripts_move_or_give_another_mesh_are_seen_where_they_are(bool onGpu)
    {
        Settings.useGPUDriven = onGpu;
        var (behind, distant, rebuilt) = (AddModel(-15), AddModel(300), AddModel(300));
        var original = new Mesh { Vertices = BuiltInMeshes.Cube.Vertices, Triangles = BuiltInMeshes.Cube.Triangles, Bounds = BuiltInMeshes.Cube.Bounds };
        rebuilt.GetComponent<MeshFilter>()!.SharedMesh = original;
        AddCell(0, 1, 1);
        Map.SetActive(true);
        RunUntil(() => distant.ForceRenderingOff && rebuilt.ForceRenderingOff && behind.ForceRenderingOff);

        rebuilt.GetComponent<MeshFilter>()!.SharedMesh = BuiltInMeshes.Cube;
        EngineObject.DestroyNow(original);
        behind.Transform.Position = distant.Transform.Position = new Vector3(0, 1, 0);
        foreach (var restart in (Action[])[() => { }, Pipeline.MarkDirty, () => Map.SetActive(false)])
        {
            restart();
            Map.SetActive(true);
            RunFrames(5);
            Assert.Equal([0, 0, 0], new[] { behind, distant, rebuilt }.Select(LevelOf));
        }
    }

    [Theory]
    [InlineData(180, 1)]
    [InlineData(10, 18)]
    public void The_GPU_culler_shows_all_at_once_when_the_camera_turns_to_it(float step, int steps)
    {
        Settings.useGPUDriven = true;
        MeshRenderer[] cubes = [.. Enumerable.Range(0, 20).Select(i => AddModel(-15 - i))];
        Map.SetActive(true);
        RunUntil(() => cubes.All(static cube => cube.ForceRenderingOff));
        Settings.gpuCullingSetting.budgetPerFrame = 1;
        for (var i = 1; i <= steps; i++)
        {
            Camera.Transform.Rotation = Rotations.Euler(0, i * step, 0);
            Frame.Run();
        }
        Assert.All(cubes, static cube => Assert.True(cube.IsVisible));
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void After_a_teleport_of_the_player_or_the_map_all_is_there_at_once(bool onGpu, bool movesMap)
    {
        (Settings.useGPUDriven, Settings.cpuCullingSetting.sync) = (onGpu, false);
        MeshRenderer[] cubes = [.. Enumerable.Range(0, 600).Select(i => AddModel(300 + i / 30f))];
        Map.SetActive(true);
        RunUntil(() => cubes.All(static cube => cube.ForceRenderingOff));
        Settings.gpuCullingSetting.budgetPerFrame = Settings.cpuCullingSetting.updateSceneObjPerFrame = 1;
        if (movesMap)
            Map.Transform.Position -= new Vector3(0, 1, 290);
        else
            Camera.Transform.Position += new Vector3(0, 1, 290);
        for (var frame = 0; frame < 10; frame++)
        {
            Frame.Run();
            Assert.All(cubes, static cube => Assert.True(cube.IsVisible));
        }
    }

    [Theory]
    [InlineData(false, 20, 0)]
    [InlineData(false, 0, 6)]
    [InlineData(true, 20, 0)]
    [InlineData(true, 0, 6)]
    public void A_fast_turn_or_flight_switches_nothing_to_its_full_mesh(bool onGpu, float degrees, float metres)
    {
        (Settings.useGPUDriven, Settings.cpuCullingSetting.sync) = (onGpu, false);
        var start = Camera.Transform.Position;
        MeshRenderer[] cubes = [.. Enumerable.Range(0, 90).Select(i => AddModel(i % 2 == 0 ? 60 : 300))];
        for (var i = 0; i < cubes.Length; i++)
            cubes[i].Transform.Position = start + Vector3.Transform(cubes[i].Transform.Position - start, Rotations.Euler(0, i * 4, 0));
        Map.SetActive(true);
        RunUntil(() => cubes.Count(static cube => LevelOf(cube) > 0) >= 5);
        for (var i = 1; i <= 40; i++)
        {
            Camera.Transform.Rotation = Rotations.Euler(0, i * degrees, 0);
            Camera.Transform.Position = start + new Vector3(0, 0, i % 4 * metres);
            Frame.Run();
        }
        Assert.All(cubes, static (cube, i) => Assert.Contains(LevelOf(cube), i % 2 == 0 ? [-1, 1, 2] : new[] { -1 }));
        Assert.Contains(cubes, static cube => LevelOf(cube) > 0);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Models_keep_their_levels_when_scripts_move_them_or_the_map(bool onGpu)
    {
        Settings.useGPUDriven = onGpu;
        var (gate, house, distant) = (AddModel(25), AddModel(25), AddModel(300));
        Map.SetActive(true);
        Map.Transform.Position = new Vector3(0, 1, 0);
        RunUntil(() => (LevelOf(gate), LevelOf(house), LevelOf(distant)) == (1, 1, -1));

        foreach (var (distance, level) in new[] { (60f, 2), (5f, 0), (25f, 1) })
        {
            gate.Transform.Position = new Vector3(0, 1, distance - 5);
            RunUntil(() => LevelOf(gate) == level);
        }
        Assert.Equal((1, -1), (LevelOf(house), LevelOf(distant)));
    }

    [Fact]
    public void A_clone_of_a_damaged_map_keeps_its_levels()
    {
        var (doomed, _, _) = (AddModel(25), AddModel(25), AddModel(60));
        Map.SetActive(true);
        RunFrames(2);
        EngineObject.DestroyNow(doomed.GameObject);
        var clone = EngineObject.Instantiate(Map);
        RunFrames(3);
        Assert.Equal([1, 2], clone.GetComponentsInChildren<MeshRenderer>().Select(LevelOf));
    }

    [Fact]
    public void A_scene_may_change_before_LOD_is_switched_on()
    {
        Settings.analyze.off = true;
        var (doomed, last) = (AddModel(25), AddModel(25));
        Map.SetActive(true);
        EngineObject.DestroyNow(doomed.GameObject);
        Settings.analyze.off = false;
        RunFrames(3);
        Assert.Equal(1, LevelOf(last));
    }

    [Fact]
    public void Cells_hide_nothing_of_another_scene()
    {
        var cube = AddModel(5);
        var cells = AddCell(0);
        Map.SetActive(true);
        RunFrames(3);
        Assert.Equal(-1, LevelOf(cube));

        cells.GameObject.KeepAcrossScenes();
        RunFrames(3);
        Assert.Equal(0, LevelOf(cube));
        AddCell(0);
        RunFrames(3);
        Assert.Equal(-1, LevelOf(cube));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_map_camera_sees_what_the_main_camera_does_not(bool onGpu)
    {
        Settings.useGPUDriven = onGpu;
        Modules.sceneSetting.useRendererProxy = true;
        var behind = AddModel(onGpu ? -15 : 300);
        (Map.AddComponent<SRPScene>().modelsRoot, behind.RenderingLayerMask) = (Models, ShadowedLayers | (uint)RenderingLayerMask.Reflection);
        Map.SetActive(true);
        RunUntil(() => behind.ForceRenderingOff);
        RunFrames(3);
        Assert.False(behind.IsVisible);

        AddCamera("Untagged", depth: 1, CameraClear.Depth).Transform.Position = behind.Transform.Position - new Vector3(0, 0, 5);
        RunFrames(3);
        Assert.All(Map.GetComponentsInChildren<MeshRenderer>(), static renderer => Assert.Equal((true, true), (renderer.ForceRenderingOff, renderer.IsVisible)));
    }
}
