using System.Numerics;
using Runtime.Tests.Actors;
using SrpEngine;
using SrpEngine.Modules;

namespace Runtime.Tests.Render.Visibility;

public sealed class ActorLodTests : VisibilityTest
{
    private readonly AssetDelegateLoader loader = new();
    private readonly List<int> requests = [];
    private readonly List<EngineObject> released = [];
    private readonly Mesh low = new();

    public ActorLodTests()
    {
        loader.loadObjectDel = (_, _, _, _, session, _) => requests.Add(session);
        loader.releaseObjectDel = released.Add;
        Loaders.Instance.SetABLoader(loader);
    }

    [Fact]
    public void Distant_actors_share_one_low_mesh_which_is_released_with_the_last_of_them()
    {
        SRPActor[] actors = [ActorAt(5), ActorAt(100), ActorAt(100)];
        RunFrames();
        loader.OnObjectLoaded(Assert.Single(requests), low);
        RunFrames();
        Assert.Equal([false, true, true], actors.Select(IsLow));
        Assert.Equal(0, Allocated(Frame.Run));

        actors[1].Transform.Position = Vector3.Zero;
        actors[2].ForceUseHighMesh = true;
        Assert.False(IsLow(actors[2]));
        RunFrames();
        Assert.DoesNotContain(actors, IsLow);
        actors[2].ForceUseHighMesh = false;
        Assert.True(IsLow(actors[2]));

        // A pooled actor begins its next use with the full mesh, wherever the last one ended, and keeps that no longer than any other.
        actors[2].GameObject.Free();
        Assert.False(IsLow(actors[2]));
        RunFrames();
        Assert.True(IsLow(actors[2]));
        actors[2].ForceUseHighMesh = true;
        actors[2].GameObject.Free();
        RunFrames();
        Assert.True(IsLow(actors[2]));

        EngineObject.DestroyNow(actors[1].GameObject);
        Assert.Empty(released);
        actors[2].SetEnable(false);
        Assert.False(IsLow(actors[2]));
        Assert.Equal([low], released);
    }

    [Fact]
    public void A_skinned_actor_is_drawn_in_its_pose_with_either_mesh()
    {
        var lowerHalf = SkinnedSquare(top: 0f);
        loader.loadObjectDel = (_, _, _, _, session, _) => loader.OnObjectLoaded(session, lowerHalf);
        var (actor, skin) = SkinnedActorAt(5);
        skin.Bones[0]!.LocalPosition = new Vector3(2f, 0f, 0f);

        foreach (var flag in new[] { ModulesSetting.ActorLodFlag.Auto, ModulesSetting.ActorLodFlag.Low, ModulesSetting.ActorLodFlag.Auto })
        {
            SetFlag(flag);
            var isLow = flag == ModulesSetting.ActorLodFlag.Low;
            Assert.Equal(isLow, actor.lodItems[0].IsLowMeshUsed);
            Assert.Equal((true, !isLow, false), (IsDrawnAt(2f, -0.5f), IsDrawnAt(2f, 0.5f), IsDrawnAt(0f, -0.5f)));
        }
    }

    [Theory]
    [InlineData(ModulesSetting.ActorLodFlag.Auto)]
    [InlineData(ModulesSetting.ActorLodFlag.Low)]
    public void A_skin_that_was_put_on_later_is_never_swapped_away(ModulesSetting.ActorLodFlag flagAtTheChange)
    {
        loader.loadObjectDel = (_, _, _, _, session, _) => loader.OnObjectLoaded(session, low);
        var (actor, skin) = SkinnedActorAt(5);
        SetFlag(flagAtTheChange);
        var costume = skin.SharedMesh = SkinnedSquare(top: 2f);

        foreach (var flag in new[] { ModulesSetting.ActorLodFlag.Low, ModulesSetting.ActorLodFlag.Auto, ModulesSetting.ActorLodFlag.Low })
        {
            SetFlag(flag);
            Assert.Same(costume, skin.SharedMesh);
        }
        actor.SetEnable(false);
        Assert.Same(costume, skin.SharedMesh);
    }

    [Fact]
    public void A_script_that_puts_back_the_low_mesh_gets_the_full_one()
    {
        loader.loadObjectDel = (_, _, _, _, session, _) => loader.OnObjectLoaded(session, low);
        var (actor, skin) = SkinnedActorAt(5);
        var full = skin.SharedMesh;
        SetFlag(ModulesSetting.ActorLodFlag.Low);
        SkinnedMeshRenderer.MeshState.NoteReading(skin);
        var read = skin.SharedMesh;
        Assert.Same(low, read);
        skin.SharedMesh = SkinnedSquare(top: 2f);
        RunFrames();
        skin.SharedMesh = read;
        SetFlag(ModulesSetting.ActorLodFlag.Auto);
        Assert.Same(full, skin.SharedMesh);
        actor.SetEnable(false);
    }

    [Fact]
    public void The_setting_forces_low_meshes_or_switches_them_off()
    {
        loader.loadObjectDel = (_, _, _, _, session, _) => loader.OnObjectLoaded(session, low);
        SRPActor[] actors = [ActorAt(5), ActorAt(100)];
        (bool UseLod, ModulesSetting.ActorLodFlag Flag, bool[] AreLow)[] steps =
        [
            (true, ModulesSetting.ActorLodFlag.Low, [true, true]),
            (true, ModulesSetting.ActorLodFlag.Auto, [false, true]),
            (false, ModulesSetting.ActorLodFlag.Auto, [false, false]),
            (true, ModulesSetting.ActorLodFlag.Auto, [false, true]),
        ];
        foreach (var step in steps)
        {
            (Modules.actorSetting.useActorLod, Modules.actorSetting.flag) = (step.UseLod, step.Flag);
            Pipeline.MarkDirty();
            RunFrames();
            Assert.Equal(step.AreLow, actors.Select(IsLow));
        }
        SRPEngine.DisposeEngine();
        Assert.False(IsLow(actors[1]));
        Assert.Equal([low, low], released);
    }

    [Fact]
    public void A_change_of_the_setting_spares_actors_that_are_idle_in_a_pool()
    {
        loader.loadObjectDel = (_, _, _, _, session, _) => loader.OnObjectLoaded(session, low);
        var (actor, pool) = (ActorAt(5), new GameObject("pool") { HoldsPooledObjects = true });
        actor.Transform.SetParent(pool.Transform);
        actor.GameObject.Free();
        SetFlag(ModulesSetting.ActorLodFlag.Low);
        SetFlag(ModulesSetting.ActorLodFlag.Auto);
        Assert.False(IsLow(actor));
    }

    [Fact]
    public void A_failed_load_is_tried_again_later_and_a_mesh_that_nobody_waits_for_goes_back()
    {
        var actor = ActorAt(100);
        RunFrames();
        loader.OnObjectLoaded(requests[0], null);
        RunFrames();
        Assert.Single(requests);
        RunFrames((int)(ActorLodMeshPool.RetryDelay / Time.DeltaTime));
        Assert.Equal(2, requests.Count);

        EngineObject.DestroyNow(actor.GameObject);
        loader.OnObjectLoaded(requests[1], low);
        Assert.Equal([low], released);
        ActorAt(100);
        RunFrames();
        Assert.Equal(3, requests.Count);
        loader.StopLoad(requests[2]);
        loader.OnObjectLoaded(requests[2], low);
        Assert.Equal([low, low], released);
    }

    [Fact]
    public void Another_loader_is_asked_for_what_is_on_its_way_and_what_has_arrived_goes_back_to_its_own()
    {
        var other = new AssetDelegateLoader { loadObjectDel = (_, _, _, _, session, _) => requests.Add(-session) };
        var returned = new List<EngineObject>();
        other.releaseObjectDel = returned.Add;
        var actor = ActorAt(100);
        RunFrames();
        Loaders.Instance.SetABLoader(other);
        RunFrames();
        loader.OnObjectLoaded(requests[0], low);
        var second = new Mesh();
        other.OnObjectLoaded(-requests[1], second);
        RunFrames();
        Assert.Same(second, actor.GetComponent<MeshFilter>()!.SharedMesh);
        Loaders.Instance.SetABLoader(loader);
        EngineObject.DestroyNow(actor.GameObject);
        Assert.Equal((2, low, second), (requests.Count, Assert.Single(released), Assert.Single(returned)));
    }

    [Fact]
    public void Growth_a_part_taken_off_and_a_clone_made_far_away_are_respected()
    {
        loader.loadObjectDel = (_, _, _, _, session, _) => loader.OnObjectLoaded(session, low);
        var (giant, bald) = (ActorAt(60), ActorAt(60));
        giant.Transform.LocalScale = Vector3.Zero;
        var late = CubeAt(60);
        late.Transform.LocalScale = Vector3.Zero;
        var grown = AddActor(late);
        RunFrames();
        Assert.True(IsLow(giant) && IsLow(bald));
        var clone = EngineObject.Instantiate(bald.GameObject).GetComponent<SRPActor>()!;
        bald.GetComponent<MeshFilter>()!.SharedMesh = null;
        giant.Transform.LocalScale = grown.Transform.LocalScale = new Vector3(20f);
        RunFrames();
        Assert.Equal((false, false, true), (IsLow(giant), IsLow(grown), IsLow(clone)));

        clone.Transform.Position = bald.Transform.Position = Vector3.Zero;
        RunFrames();
        Assert.Same(BuiltInMeshes.Cube, clone.GetComponent<MeshFilter>()!.SharedMesh);
        Assert.Null(bald.GetComponent<MeshFilter>()!.SharedMesh);
    }

    /// <summary>Scripts show and hide weapons by their scale. At this distance, half of the body's size would give it its low mesh.</summary>
    [Theory]
    [InlineData(1f)]
    [InlineData(0.01f)]
    public void The_size_of_a_weapon_does_not_change_that_of_its_bearer(float scaleAtFirst)
    {
        loader.loadObjectDel = (_, _, _, _, session, _) => loader.OnObjectLoaded(session, low);
        var (sword, body, hero) = (CubeAt(5), CubeAt(5), new GameObject("hero"));
        hero.SetActive(false);
        sword.Transform.SetParent(hero.Transform);
        body.Transform.SetParent(hero.Transform);
        body.Transform.LocalScale = new Vector3(2f);
        sword.Transform.LocalScale = new Vector3(scaleAtFirst);
        var actor = hero.AddComponent<SRPActor>();
        actor.lodItems = [.. new[] { sword, body }.Select(static part => new SRPActor.LODItem { renderer = part, screenSize = 0.1f, lodBundleName = "b", lodAssetName = "a", lodSubAssetName = "low", key = 1 })];
        hero.SetActive(true);
        foreach (var (distance, scale) in new[] { (12f, 0f), (90f, 1f), (12f, 1f), (90f, 0f) })
        {
            sword.Transform.LocalScale = new Vector3(scale);
            hero.Transform.Position = new Vector3(0f, 0f, distance - 5f);
            RunFrames();
            Assert.Equal(distance > 50f, body.GetComponent<MeshFilter>()!.SharedMesh == low);
        }
    }

    [Fact]
    public void A_part_without_a_mesh_to_swap_is_reported_once()
    {
        loader.loadObjectDel = (_, _, _, _, session, _) => loader.OnObjectLoaded(session, low);
        var smoke = new GameObject("smoke").AddComponent<ParticleSystem>().GetComponent<ParticleSystemRenderer>()!;
        smoke.Transform.Position = new Vector3(0f, 0f, 95f);
        AddActor(smoke);
        RunFrames(20);
        Assert.Equal("SRPActor UpdateMesh异常 smoke", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void A_low_mesh_without_a_name_is_reported_once()
    {
        ActorAt(100).lodItems[0].lodSubAssetName = "";
        RunFrames(20);
        Assert.StartsWith("[SrpActor] lod asset missing! box", Assert.Single(TakeErrors()));
    }

    private static SRPActor ActorAt(float distance) => AddActor(CubeAt(distance));

    private static (SRPActor Actor, SkinnedMeshRenderer Skin) SkinnedActorAt(float distance)
    {
        var skin = new GameObject("body").AddComponent<SkinnedMeshRenderer>();
        skin.Transform.Position = new Vector3(0f, 0f, distance - 5f);
        (skin.Bones, skin.SharedMesh, skin.SharedMaterial) = ([ActorModels.Child(skin.Transform, "bone")], SkinnedSquare(top: 1f), Flat(Color.White));
        return (AddActor(skin), skin);
    }

    /// <summary>Faces the camera, reaches from −1 to 1 across and from −1 up, and follows one bone.</summary>
    private static Mesh SkinnedSquare(float top) => new()
    {
        Vertices = [new(-1f, -1f, 0f), new(-1f, top, 0f), new(1f, top, 0f), new(1f, -1f, 0f)],
        Triangles = [0, 1, 2, 0, 2, 3],
        BoneWeights = [.. Enumerable.Repeat(new BoneWeight { Weights = Vector4.UnitX }, 4)],
        BindPoses = [Matrix4.Identity],
    };

    private static SRPActor AddActor(Renderer renderer)
    {
        renderer.GameObject.SetActive(false);
        var actor = renderer.GameObject.AddComponent<SRPActor>();
        actor.lodItems = [new() { renderer = renderer, screenSize = 0.1f, lodBundleName = "b", lodAssetName = "a", lodSubAssetName = "low", key = 1 }];
        renderer.GameObject.SetActive(true);
        return actor;
    }

    private void SetFlag(ModulesSetting.ActorLodFlag flag)
    {
        Modules.actorSetting.flag = flag;
        Pipeline.MarkDirty();
        RunFrames();
    }

    private bool IsDrawnAt(float x, float y)
    {
        var point = Camera.WorldToViewport(new Vector3(x, y, 0f));
        return Draw(point.X, point.Y).R > 128;
    }

    private bool IsLow(SRPActor actor) => actor.GetComponent<MeshFilter>()!.SharedMesh == low;
}
