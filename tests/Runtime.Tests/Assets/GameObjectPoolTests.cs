using System.Numerics;
using System.Runtime.CompilerServices;

namespace Runtime.Tests.Assets;

public sealed class GameObjectPoolTests : AssetTest
{
    private static readonly AssetID Lantern = new("props", "Lantern");

    private readonly GameObjectPool pool;

    public GameObjectPoolTests()
    {
        pool = GameObjectPool.Instance;
        pool.DefaultReleaseAfterFree = PrefabPool.Instance.DefaultReleaseAfterFree = 0.5f;
    }

    private GameObject Spawn(InstantiateQueue? queue = null)
    {
        var waiting = pool.SpawnAssetWithQueue(Lantern, queue, 0);
        RunUntil(() => !waiting.StillWaiting);
        Assert.Null(waiting.Error);
        return waiting.Instance!;
    }

    [Fact]
    public void A_freed_instance_is_reused_with_a_reset_transform()
    {
        var parent = new GameObject("parent");
        parent.Transform.Position = new Vector3(5, 0, 0);
        var prefab = new GameObject("prefab");
        prefab.Transform.LocalPosition = new Vector3(0, 1, 0);
        var first = pool.Spawn(prefab, parent.Transform)!;
        first.Transform.Position = Vector3.One;
        first.Transform.EulerAngles = new Vector3(0, 90, 0);
        first.Transform.LocalScale = new Vector3(3);
        pool.Free(first);
        Assert.False(first.ActiveInHierarchy);
        Assert.Same(first, pool.Spawn(prefab, parent.Transform));
        Assert.True(first.ActiveInHierarchy);
        Assert.True(first.Transform.Position.IsNear(new Vector3(5, 1, 0)));
        Assert.Equal((Quaternion.Identity, Vector3.One), (first.Transform.LocalRotation, first.Transform.LocalScale));
        Assert.NotSame(first, pool.Spawn(prefab));
    }

    [Fact]
    public void The_newest_instance_is_used_first_and_those_that_come_back_to_a_full_pool_end_with_the_frame()
    {
        var prefab = new GameObject("prefab");
        var kept = pool.DefaultInstancePoolCount;
        GameObject[] instances = [.. Enumerable.Range(0, kept + 2).Select(_ => pool.Spawn(prefab)!)];
        Array.ForEach(instances, instance => pool.Free(instance));
        Assert.Same(instances[kept - 1], pool.Spawn(prefab));
        Frame.Run();
        Assert.Equal(instances[..kept], instances.Where(static instance => instance != null));
        Assert.Same(instances[kept - 2], pool.Spawn(prefab));
    }

    [Fact]
    public void A_reused_instance_does_not_outlive_a_restart()
    {
        var prefab = new GameObject("prefab");
        pool.Free(pool.Spawn(prefab));
        var reused = pool.Spawn(prefab)!;
        GameReset.Run(null);
        Frame.Run();
        Assert.DoesNotContain(reused, Scenes.Kept.Roots);
    }

    [Fact]
    public void A_reused_instance_without_a_parent_belongs_to_the_active_scene_like_a_new_one()
    {
        var prefab = new GameObject("prefab");
        var first = pool.Spawn(prefab)!;
        var second = pool.Spawn(prefab)!;
        var scene = first.Scene;
        first.KeepAcrossScenes();
        second.KeepAcrossScenes();
        pool.Free(first);
        pool.Free(second);
        Assert.Equal(scene, pool.Spawn(prefab)!.Scene);
        var parked = second.Scene == scene ? first : second;
        parked.Transform.SetParent(null);
        Assert.Equal(scene, parked.Scene);
    }

    [Fact]
    public void An_instance_that_is_attached_to_another_has_a_use_of_its_own()
    {
        var (mount, rider) = (pool.Spawn(new GameObject("mount"))!, pool.Spawn(new GameObject("rider"))!);
        var saddle = new GameObject("saddle") { Transform = { Parent = mount.Transform } };
        rider.Transform.Parent = saddle.Transform;
        PooledReference<Transform>[] references = [new(mount.Transform), new(saddle.Transform), new(rider.Transform)];
        pool.Free(mount);
        Assert.Equal([null, null, rider.Transform], references.Select(static reference => reference.Target));
        rider.Transform.Parent = null;
        pool.Free(rider);
        Assert.Null(references[2].Target);
    }

    [Fact]
    public void An_instance_from_a_queue_is_in_use_before_it_has_a_parent()
    {
        var queue = new InstantiateQueue();
        for (var use = 1; use <= 2; use++)
        {
            var lantern = Spawn(queue);
            var reference = new PooledReference<Transform>(lantern.Transform);
            Assert.False(lantern.IsIdle);
            lantern.Transform.SetParent(null);
            Assert.NotNull(reference.Target);
            pool.Free(lantern);
            Assert.True(lantern.IsIdle);
            Assert.Null(reference.Target);
        }
    }

    [Fact]
    public void A_queue_forgets_its_requests_when_the_game_stops()
    {
        var queue = new InstantiateQueue();
        var prefab = new GameObject("prefab");
        var answers = 0;
        for (var n = 0; n < 5; n++)
            queue.Instantiate(prefab, 0, _ => answers++);
        GameReset.Run(null);
        EngineObject.DestroyNow(prefab);
        RunFrames(10);
        Assert.Equal(1, answers);
        queue.Instantiate(new GameObject("next"), 0, _ => answers++);
        RunFrames(3);
        Assert.Equal(2, answers);
    }

    [Fact]
    public void Wrong_frees_are_reported_and_an_instance_destroyed_in_the_pool_is_skipped()
    {
        var prefab = new GameObject("prefab");
        pool.Free(null);
        Assert.Equal(["Try to free a null GameObject."], TakeErrors());
        var instance = pool.Spawn(prefab)!;
        pool.Free(instance);
        var warnings = new List<string>();
        Log.Written += Take;
        pool.Free(instance);
        Log.Written -= Take;
        Assert.Contains("freed before", Assert.Single(warnings));
        Assert.NotSame(instance, pool.Spawn(prefab));
        Assert.Equal(["The instance of prefab 'prefab'in the pool has been destroy."], TakeErrors());

        void Take(string message, string trace, LogKind kind) => warnings.Add(message);
    }

    [Fact]
    public void Ten_thousand_spawns_leave_nothing_behind_whether_instances_are_freed_or_destroyed()
    {
        var random = new Random(5);
        long SpawnAndFree()
        {
            for (var round = 0; round < 50; round++)
            {
                foreach (var instance in Enumerable.Range(0, 100).Select(_ => Spawn()).ToArray())
                {
                    if (random.Next(4) == 0)
                        EngineObject.Destroy(instance);
                    else
                        pool.Free(instance, destroy: random.Next(4) == 0);
                }
                Frame.Run();
            }
            Assert.Equal(["props"], OpenBundles());
            RunSeconds(6f);
            Assert.Empty(OpenBundles());
            GC.Collect();
            GC.WaitForPendingFinalizers();
            RunSeconds(6f);
            return GC.GetTotalMemory(forceFullCollection: true);
        }
        // What the runtime itself takes comes once; one object left behind by each spawn would come to more than this every time.
        var memory = Enumerable.Range(0, 4).Select(_ => SpawnAndFree()).ToArray();
        Assert.InRange(memory.Zip(memory.Skip(1), static (before, after) => after - before).Min(), long.MinValue, 100_000);
        Assert.Equal(2, Scenes.Kept.RootCount);
        Assert.Equal(0, Scenes.Active.RootCount);
        Assert.Equal("Lamp", Spawn().Transform.GetChild(0).Name);
    }

    [Fact]
    public void The_pool_strategy_of_a_prefab_overrides_the_defaults()
    {
        var requests = new[] { pool.SpawnAsset("props", "spark"), pool.SpawnAsset("props", "spark") };
        RunUntil(() => requests.All(static request => !request.StillWaiting));
        var (kept, surplus) = (requests[0].Instance, requests[1].Instance);
        pool.Free(kept);
        pool.Free(surplus);
        RunSeconds(2f);
        Assert.True(kept);
        Assert.False(surplus);
        RunSeconds(2f);
        Assert.False(kept);
        RunSeconds(4f);
        Assert.Equal(["props"], OpenBundles());
        RunSeconds(4f);
        Assert.Empty(OpenBundles());
    }

    [Fact]
    public void A_request_on_an_idle_prefab_is_served()
    {
        pool.Free(Spawn(), destroy: true);
        var waiting = pool.SpawnAsset(Lantern);
        RunSeconds(3f);
        Assert.False(waiting.StillWaiting);
        Assert.NotNull(waiting.Instance);
        pool.Free(waiting.Instance, destroy: true);
        RunUntil(() => OpenBundles().Length == 0);
    }

    [Fact]
    public void A_prefab_whose_request_was_abandoned_is_unloaded()
    {
        AskAndForget();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        RunUntil(() => OpenBundles().Length == 1);
        RunUntil(() => OpenBundles().Length == 0);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private void AskAndForget() => pool.SpawnAsset(Lantern);

    [Fact]
    public void A_missing_prefab_is_an_error_and_can_be_asked_for_again()
    {
        var waiting = pool.SpawnAsset("words", "hello");
        RunUntil(() => !waiting.StillWaiting);
        Assert.Equal("This asset: words: hello is not a GameObject", waiting.Error);
        Assert.Null(waiting.Instance);
        Assert.Equal(["This asset: words: hello.prefab is not a GameObject"], TakeErrors());
        RunSeconds(3f);
        Assert.Empty(OpenBundles());
    }

    [Fact]
    public void A_queue_instantiates_once_per_frame_in_priority_order()
    {
        var queue = new InstantiateQueue();
        var prefab = new GameObject("prefab");
        var made = new List<string>();
        queue.Instantiate(prefab, 0, _ => made.Add("at once"));
        queue.Instantiate(prefab, 1, _ => made.Add("low"));
        queue.Instantiate(prefab, 5, _ => throw new InvalidOperationException("first"));
        queue.Instantiate(prefab, 3, _ => made.Add("middle"));
        Assert.Equal(["at once"], made);
        Frame.Run();
        Assert.Single(made);
        Frame.Run();
        Assert.Equal(["InvalidOperationException: first"], TakeErrors());
        Frame.Run();
        Assert.Equal(["at once", "middle"], made);
        Frame.Run();
        Assert.Equal(["at once", "middle", "low"], made);
        pool.Free(Spawn(queue), destroy: true);
        RunUntil(() => OpenBundles().Length == 0);
    }
}
