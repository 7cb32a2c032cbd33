using System.Numerics;
using SrpEngine;
using SrpEngine.DynLOD;
using SrpEngine.PVS;

namespace Runtime.Tests.Render.Visibility;

public sealed class SceneComponentTests : SceneLodTest
{
    [Fact]
    public void Proxies_take_over_shadows_and_reflections_and_give_them_back()
    {
        Modules.sceneSetting.useRendererProxy = Modules.sceneSetting.useLodMeshProxy = true;
        var cutout = Lit(Color.White);
        cutout.EnabledKeywords = ["ENABLE_ALPHA_TEST", "ENABLE_NORMAL_MAP"];
        var (near, tiny) = (AddModel(5, cutout), AddModel(200));
        near.RenderingLayerMask = 7;
        var scene = Map.AddComponent<SRPScene>();
        (scene.modelsRoot, scene.sceneLOD) = (Models, SceneLod);
        Map.SetActive(true);

        for (var round = 0; round < 2; round++)
        {
            RunFrames();
            var shadows = Map.Transform.Find("ShadowRenderers")!.GetComponentsInChildren<MeshRenderer>();
            var reflection = Assert.Single(Map.Transform.Find("ReflectionRenderers")!.GetComponentsInChildren<MeshRenderer>());
            Assert.Equal((1u, ShadowCasting.Off), (near.RenderingLayerMask, near.ShadowCasting));
            Assert.Equal((4u, 2u, near.Bounds), (shadows[0].RenderingLayerMask, reflection.RenderingLayerMask, shadows[0].Bounds));
            Assert.Equal(2452, shadows[0].SharedMaterial!.RenderQueue);
            Assert.Equal(["ENABLE_ALPHA_TEST"], shadows[0].SharedMaterial!.EnabledKeywords);
            Assert.Equal([1, -1], shadows.Select(LevelOf));

            scene.Enabled = false;
            Assert.Equal((7u, ShadowCasting.On, ShadowedLayers), (near.RenderingLayerMask, near.ShadowCasting, tiny.RenderingLayerMask));
            scene.Enabled = true;
        }
    }

    [Fact]
    public void Proxies_follow_their_sources()
    {
        Modules.sceneSetting.useRendererProxy = true;
        MeshRenderer[] sources = [AddModel(5), AddModel(6), AddModel(7), AddModel(8)];
        Map.AddComponent<SRPScene>().modelsRoot = Models;
        Map.SetActive(true);
        RunFrames();
        var proxies = Map.Transform.Find("ShadowRenderers")!.GetComponentsInChildren<MeshRenderer>();
        Assert.Equal(sources.Length, proxies.Length);

        sources[0].Transform.SetPositionAndRotation(new Vector3(3, 4, 5), Rotations.Euler(10, 20, 30));
        sources[0].Transform.LocalScale = new Vector3(1, 2, 3);
        sources[1].GameObject.SetActive(false);
        sources[2].Enabled = false;
        EngineObject.Destroy(sources[3].GameObject);
        RunFrames();
        Assert.True(sources[0].Transform.LocalToWorld.TransformPoint(Vector3.One).IsNear(proxies[0].Transform.LocalToWorld.TransformPoint(Vector3.One)));
        Assert.Equal([true, false, false], proxies.Take(3).Select(static proxy => proxy.IsActiveAndEnabled));
        Assert.True(proxies[3] == null);

        sources[1].GameObject.SetActive(true);
        RunFrames();
        Assert.True(proxies[1].IsActiveAndEnabled);
    }

    [Fact]
    public void Proxies_leave_a_renderer_invisible_that_only_casts_a_shadow()
    {
        var background = Draw(0.5f, 0.5f);
        Modules.sceneSetting.useRendererProxy = true;
        AddModel(5).ShadowCasting = ShadowCasting.ShadowsOnly;
        Map.AddComponent<SRPScene>().modelsRoot = Models;
        Map.SetActive(true);
        Near(background, Draw(0.5f, 0.5f));
    }

    [Fact]
    public void A_proxy_casts_the_same_shadow_as_its_source()
    {
        Pipeline.shadow = new() { isSupportShadow = true, shadowCascades = ShadowCascadesOption.NoCascades, shadowResolution = ShadowResolution.Size1024 };
        SceneEnvironment.AmbientSky = Color.Black;
        var sun = new GameObject("sun").AddComponent<Light>();
        (sun.Type, sun.Shadows, sun.Transform.Rotation) = (LightType.Directional, LightShadows.Hard, Rotations.Euler(0f, 45f, 0f));
        Box(Vector3.Zero, new Vector3(20f, 20f, 0.1f), Lit(Color.White));
        AddModel(3, Lit(Color.White)).Transform.Position = new Vector3(-2f, 0f, -2f);
        var lit = Draw(0.5f, 0.5f);
        Map.SetActive(true);
        var shadowed = Draw(0.5f, 0.5f);
        Assert.True(shadowed.R < lit.R - 30);

        Map.SetActive(false);
        Modules.sceneSetting.useRendererProxy = true;
        Map.AddComponent<SRPScene>().modelsRoot = Models;
        Map.SetActive(true);
        Assert.Equal(ShadowCasting.Off, Models.GetComponentInChildren<Renderer>()!.ShadowCasting);
        Near(shadowed, Draw(0.5f, 0.5f));
    }

    [Fact]
    public void Animators_are_parked_by_frustum_size_and_cell_and_again_after_a_pause()
    {
        var (root, back) = (new GameObject("Animation"), new GameObject("Back"));
        back.SetActive(false);
        var data = new DynLODAnimatorSceneData { avatarInfos = [new() { cullScreenSize = 0.008f }] };
        var animators = new[] { -50f, 100f, -100f, 200f, 10f }.Select(distance => CubeAt(distance).GameObject.AddComponent<Animator>()).ToList();
        data.keyList = animators.ConvertAll(animator => AddToTable(1, animator.Transform, root));
        data.bounds = animators.ConvertAll(animator => animator.GetComponent<Renderer>()!.Bounds);
        data.indexAvatarMap = animators.ConvertAll(_ => 0);
        AddCell(1, 1, 1, 1, 0);
        var component = Map.AddComponent<DynLODAnimatorSRPScene>();
        (component.dynLodAniCullingRoot, component.dynLodAniCullingRootBack, component.sceneLODsData, component.sceneData) = (root, back, data, Table);
        Map.SetActive(true);

        for (var round = 0; round < 2; round++)
        {
            RunUntil(() => animators.Select(animator => animator.IsActiveAndEnabled).SequenceEqual([true, true, false, false, false]));
            Assert.Equal(AnimatorCullingMode.CullCompletely, animators[2].CullingMode);
            component.Enabled = false;
            Assert.Equal(animators.Count, root.Transform.ChildCount);
            component.Enabled = true;
        }
    }

    /// <summary>A guard on patrol in a group of his own, and a fire that burns where the camera's cell hides it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_scripts_bring_before_the_camera_is_there(bool withTheMap)
    {
        var (root, back, guards) = (new GameObject("Animation"), new GameObject("Back"), new GameObject("Guards"));
        foreach (var (child, parent) in new[] { (root, Map), (back, Map), (guards, root) })
            child.Transform.SetParent(parent.Transform);
        back.SetActive(false);
        var (guard, fire) = (CubeAt(-150).Transform, CubeAt(-150).Transform);
        guard.GameObject.AddComponent<Animator>();
        guard.SetParent(guards.Transform);
        fire.SetParent(root.Transform);
        Table.transformGroups[1].transformPaths.Add(new SrpTransformPath { paths = [0, 0] });
        Table.transformGroups[1].transformPaths.Add(new SrpTransformPath { paths = [1] });
        AddCell(0, 0);
        var animated = Map.AddComponent<DynLODAnimatorSRPScene>();
        (animated.dynLodAniCullingRoot, animated.dynLodAniCullingRootBack, animated.sceneData) = (root, back, Table);
        animated.sceneLODsData = new()
        {
            keyList = [SRPSceneData.PackKey(1, 0)],
            indexAvatarMap = [0],
            bounds = [guard.GetComponent<Renderer>()!.Bounds],
            avatarInfos = [new()],
        };
        var effects = Map.AddComponent<DynLODEffectSRPScene>();
        (effects.dynLodEffectCullingRoot, effects.dynLodEffectCullingRootBack, effects.sceneData) = (root, back, Table);
        effects.sceneLODsData = new() { keyList = [SRPSceneData.PackKey(1, 1)] };
        Map.SetActive(true);
        RunFrames();
        Assert.Equal((back.Transform, back.Transform), (guard.Parent, fire.Parent));

        foreach (var moved in withTheMap ? [Map.Transform] : new[] { guard, fire })
            moved.Position += new Vector3(0, 0, 250);
        RunFrames();
        Assert.Equal((guards.Transform, root.Transform), (guard.Parent, fire.Parent));
        Assert.Equal((95f, 95f), (guard.Position.Z, fire.Position.Z));
    }

    [Fact]
    public void Effects_follow_the_cells_of_the_last_enabled_component()
    {
        var (root, back, effect) = (new GameObject("Effect"), new GameObject("Back"), new GameObject("Fire").Transform);
        var component = Map.AddComponent<DynLODEffectSRPScene>();
        (component.dynLodEffectCullingRoot, component.dynLodEffectCullingRootBack, component.sceneData) = (root, back, Table);
        component.sceneLODsData = new DynLODEffectSceneData { keyList = [AddToTable(2, effect, root)] };
        Table.transformGroups[2] = Table.transformGroups[2] with { offset = 1 };
        Map.SetActive(true);
        var (first, second) = (AddCell(1, 1), AddCell(1, 0));
        Assert.Contains("多个实例", Assert.Single(TakeErrors()));

        first.Enabled = false;
        Frame.Run();
        Assert.Equal((back.Transform, false), (effect.Parent, SRPSceneOcclusionCulling.IsPlanarHighQuality()));
        second.enable = false;
        Frame.Run();
        Assert.Equal((root.Transform, true), (effect.Parent, SRPSceneOcclusionCulling.IsPlanarHighQuality()));

        second.enable = true;
        Frame.Run();
        Assert.Same(back.Transform, effect.Parent);
        EngineObject.DestroyNow(component);
        Assert.Same(root.Transform, effect.Parent);
    }

    [Fact]
    public void Parked_fires_burn_on_when_they_return_and_stay_as_scripts_have_left_them()
    {
        var (root, back) = (new GameObject("Effect"), new GameObject("Back"));
        back.SetActive(false);
        var fires = Enumerable.Range(0, 5).Select(i => new GameObject("Fire " + i).AddComponent<ParticleSystem>()).ToArray();
        var component = Map.AddComponent<DynLODEffectSRPScene>();
        (component.dynLodEffectCullingRoot, component.dynLodEffectCullingRootBack, component.sceneData) = (root, back, Table);
        component.sceneLODsData = new DynLODEffectSceneData { keyList = [.. fires.Select(fire => AddToTable(1, fire.Transform, root))] };
        var cell = AddCell(1, 1, 1, 1, 1);
        Map.SetActive(true);
        RunFrames(50);
        fires[1].Stop();
        fires[2].Stop();
        var before = fires[0].ParticleCount;

        Park(true);
        Assert.All(fires, static fire => Assert.False(fire.IsActiveAndEnabled));
        RunFrames(200);
        fires[2].Play();
        fires[3].Stop();
        fires[4].GameObject.SetActive(false);
        Park(false);
        Assert.InRange(fires[0].ParticleCount, before - 1, before + 1);
        Assert.Equal([true, false, true, false, false], fires.Select(static fire => fire.IsEmitting && fire.IsActiveAndEnabled));

        // A fire that scripts switch off and on starts anew.
        fires[0].GameObject.SetActive(false);
        Assert.Equal(0, fires[0].ParticleCount);
        fires[3].GameObject.SetActive(false);
        fires[3].GameObject.SetActive(true);
        Assert.True(fires[3].IsEmitting);

        void Park(bool isParked)
        {
            cell.data!.infos = [new([.. fires.Select(_ => isParked ? (byte)0 : (byte)1)])];
            cell.Enabled = false;
            cell.Enabled = true;
            Frame.Run();
        }
    }

    [Theory]
    [InlineData(1, 1, 1, 0)]
    [InlineData(1, 6, 1, 1)]
    [InlineData(5, 1, 1, 2)]
    [InlineData(1, 3, 1, -1)]
    [InlineData(-1, 1, 1, -1)]
    [InlineData(1, 1, 5, -1)]
    public void Cells_are_found_by_grid_square_and_height(float x, float y, float z, int expected)
    {
        Vector3[] corners = [new(0, 0, 0), new(0, 5, 0), new(4, 0, 0)];
        var data = new PVSData { cellSize = new(4), cells = [.. corners.Select(corner => new PVSCell { point = corner, extents = new(4, 2, 4) })] };
        Assert.Equal(expected, data.GetCellIndex(x, y, z));
    }
}
