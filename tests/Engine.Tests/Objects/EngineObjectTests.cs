namespace Engine.Tests;

public sealed class EngineObjectTests : EngineTest
{
    [Fact]
    public void A_destroyed_object_is_null_but_stays_a_key()
    {
        var thing = new GameObject("thing");
        var part = thing.AddComponent<Recorder>();
        var keys = new Dictionary<EngineObject, int> { [thing] = 1, [part] = 2 };
        var id = thing.InstanceId;
        EngineObject.DestroyNow(thing);
        Assert.True(thing == null && part == null && !thing);
        Assert.False(thing! != null!);
        Assert.Equal(id, thing!.InstanceId);
        Assert.True(keys.Remove(thing) && keys.Remove(part!));
    }

    [Fact]
    public void Searches_skip_objects_pending_destruction()
    {
        var thing = new GameObject("thing");
        var first = thing.AddComponent<Recorder>();
        EngineObject.Destroy(first);
        Assert.True(first != null);
        Assert.Null(thing.GetComponent<Recorder>());
        var second = thing.AddComponent<Recorder>();
        Frame.Run();
        Assert.Same(second, thing.GetComponent<Recorder>());
        EngineObject.Destroy(thing);
        Assert.Null(GameObject.Find("thing"));
    }

    [Fact]
    public void A_transform_is_destroyed_only_with_its_object()
    {
        var thing = new GameObject("thing");
        EngineObject.Destroy(thing.Transform);
        Frame.Run();
        Assert.Single(TakeErrors());
        Assert.Same(thing.Transform, thing.GetComponent<Transform>());
        EngineObject.Destroy(thing);
        Frame.Run();
        Assert.True(thing.Transform == null);
    }

    [Fact]
    public void Scene_access_from_another_thread_logs_an_assertion()
    {
        var thread = new Thread(static () => EngineObject.Destroy(null));
        thread.Start();
        thread.Join();
        Assert.Contains("main thread", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void A_reference_to_an_active_object_outlasts_culling_and_ends_with_its_use()
    {
        var (root, child) = (new GameObject("root"), new GameObject("child"));
        child.Transform.Parent = root.Transform;
        var (reference, culling) = (new ActiveReference(child.Transform), new Override<GameObject, bool>(GameObject.SuspendedState));
        culling.Set(root, true);
        Assert.Same(child.Transform, reference.Target);
        culling.Clear();
        Assert.Same(child.Transform, reference.Target);
        root.SetActive(false);
        Assert.Null(reference.Target);
        root.SetActive(true);
        Assert.Null(reference.Target);

        reference = new ActiveReference(child.Transform);
        culling.Set(root, true);
        root.SetActive(false);
        root.SetActive(true);
        Assert.Null(reference.Target);
        culling.Clear();
        Assert.Null(reference.Target);
    }

    [Fact]
    public void Find_follows_names_and_paths_over_active_objects()
    {
        var root = new GameObject("root");
        var child = new GameObject("child");
        child.Transform.Parent = root.Transform;
        var leaf = new GameObject("leaf");
        leaf.Transform.Parent = child.Transform;
        Assert.Same(leaf, GameObject.Find("leaf"));
        Assert.Same(leaf, GameObject.Find("root/child/leaf"));
        Assert.Null(GameObject.Find("child/leaf"));
        child.SetActive(false);
        Assert.Null(GameObject.Find("root/child/leaf"));
        Assert.Same(leaf.Transform, root.Transform.Find("child/leaf"));
    }
}
