using System.Numerics;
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

        EngineObject.DestroyNow(actors[1].GameObject);
        Assert.Empty(released);
        actors[2].SetEnable(false);
        Assert.False(IsLow(actors[2]));
        Assert.Equal([low], released);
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
    }

    [Fact]
    public void A_low_mesh_without_a_name_is_reported_once()
    {
        ActorAt(100).lodItems[0].lodSubAssetName = "";
        RunFrames(20);
        Assert.StartsWith("[SrpActor] lod asset missing! box", Assert.Single(TakeErrors()));
    }

    private static SRPActor ActorAt(float distance)
    {
        var renderer = CubeAt(distance);
        renderer.GameObject.SetActive(false);
        var actor = renderer.GameObject.AddComponent<SRPActor>();
        actor.lodItems = [new() { renderer = renderer, screenSize = 0.1f, lodBundleName = "b", lodAssetName = "a", lodSubAssetName = "low", key = 1 }];
        renderer.GameObject.SetActive(true);
        return actor;
    }

    private bool IsLow(SRPActor actor) => actor.GetComponent<MeshFilter>()!.SharedMesh == low;
}
