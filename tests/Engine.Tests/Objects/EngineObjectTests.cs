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

    private sealed class User : Component
    {
        public int Uses { get; private set; } = 1;

        public Action? Freed { get; set; }

        protected override void OnFreed()
        {
            Uses++;
            Freed?.Invoke();
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_use_ends_when_the_object_is_freed_and_not_when_it_is_hidden(bool isHidden)
    {
        var (root, child) = (new GameObject("root"), new GameObject("child"));
        child.Transform.Parent = root.Transform;
        var (user, culling) = (child.AddComponent<User>(), new Override<GameObject, bool>(GameObject.SuspendedState));
        var reference = new PooledReference<Transform>(child.Transform);
        root.SetActive(false);
        root.SetActive(true);
        culling.Set(root, true);
        if (!isHidden)
            culling.Clear();
        Assert.Equal((1, child.Transform), (user.Uses, reference.Target));
        root.Free();
        Assert.Equal((2, null), (user.Uses, reference.Target));
        Assert.Same(child.Transform, new PooledReference<Transform>(child.Transform).Target);
        EngineObject.DestroyNow(root);
        Assert.Equal(3, user.Uses);
        culling.Clear();
    }

    [Fact]
    public void What_leaves_or_goes_while_an_object_is_freed_hinders_nobody()
    {
        var root = new GameObject("root");
        var users = Enumerable.Range(0, 5).Select(n => new GameObject($"{n}") { Transform = { Parent = root.Transform } }.AddComponent<User>()).ToArray();
        users[4].Freed = () => EngineObject.DestroyNow(users[4].GameObject);
        users[3].Freed = () => users[1].Transform.Parent = users[3].Transform.Parent = null;
        users[2].Freed = () => EngineObject.DestroyNow(users[2]);
        root.Free();
        Assert.All(users.Except([users[1]]), static user => Assert.InRange(user.Uses, 2, 3));
        EngineObject.DestroyNow(root);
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
