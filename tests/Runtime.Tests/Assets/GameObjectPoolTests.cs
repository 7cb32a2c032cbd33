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
    public void A_copy_is_used_again_in_the_place_of_a_new_one()
    {
        var place = new GameObject("place");
        place.Transform.Position = new Vector3(5, 0, 0);
        var template = new GameObject("template");
        template.Transform.LocalPosition = new Vector3(0, 1, 0);
        var first = pool.Spawn(template, place.Transform)!;
        first.Transform.Position = Vector3.One;
        pool.Free(first);
        Assert.False(first.ActiveInHierarchy);
        Assert.Same(first, pool.Spawn(template, place.Transform));
        Assert.True(first.ActiveInHierarchy);
        Assert.True(first.Transform.Position.IsNear(new Vector3(5, 1, 0)));
        Assert.NotSame(first, pool.Spawn(template));
    }

    [Fact]
    public void Wrong_frees_are_reported_and_a_copy_destroyed_in_the_pool_is_passed_over()
    {
        var template = new GameObject("template");
        pool.Free(null);
        Assert.Equal(["Try to free a null GameObject."], TakeErrors());
        var copy = pool.Spawn(template)!;
        pool.Free(copy);
        pool.Free(copy);
        Assert.NotSame(copy, pool.Spawn(template));
        Assert.Equal(["The instance of prefab 'template'in the pool has been destroy."], TakeErrors());
    }

    [Fact]
    public void Ten_thousand_spawns_leave_nothing_behind_whether_copies_are_given_back_or_destroyed()
    {
        var random = new Random(5);
        long SpawnAndFree()
        {
            for (var round = 0; round < 50; round++)
            {
                foreach (var copy in Enumerable.Range(0, 100).Select(_ => Spawn()).ToArray())
                {
                    if (random.Next(4) == 0)
                        EngineObject.Destroy(copy);
                    else
                        pool.Free(copy, destroy: random.Next(4) == 0);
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
    public void A_request_on_an_idle_template_is_served()
    {
        pool.Free(Spawn(), destroy: true);
        var waiting = pool.SpawnAsset(Lantern);
        RunSeconds(3f);
        Assert.False(waiting.StillWaiting);
        Assert.NotNull(waiting.Instance);
    }

    [Fact]
    public void A_template_that_comes_when_nobody_waits_any_more_goes_again()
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
    public void A_template_that_is_not_there_is_an_error_and_can_be_asked_for_again()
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
    public void A_queue_makes_one_copy_a_frame_the_urgent_ones_first()
    {
        var queue = new InstantiateQueue();
        var template = new GameObject("template");
        var made = new List<string>();
        queue.Instantiate(template, 0, _ => made.Add("at once"));
        queue.Instantiate(template, 1, _ => made.Add("low"));
        queue.Instantiate(template, 5, _ => throw new InvalidOperationException("first"));
        queue.Instantiate(template, 3, _ => made.Add("middle"));
        Assert.Equal(["at once"], made);
        Frame.Run();
        Assert.Single(made);
        Frame.Run();
        Assert.Equal(["InvalidOperationException: first"], TakeErrors());
        Frame.Run();
        Assert.Equal(["at once", "middle"], made);
        Frame.Run();
        Assert.Equal(["at once", "middle", "low"], made);
        Assert.NotNull(Spawn(queue));
    }
}
