namespace Runtime.Tests.Core;

public sealed class PoolingTests : EngineTest
{
    [Fact]
    public void The_queue_hands_out_the_highest_first_and_keeps_its_slots_in_order()
    {
        var queue = new PriorityQueue<int>(0);
        foreach (var value in (int[])[4, 3, 1, 2])
            queue.Push(value);
        Assert.Equal([4, 3, 1, 2], queue);
        var random = new Random(1);
        var all = new List<int>(queue);
        for (var i = 0; i < 500; i++)
        {
            var value = random.Next(100);
            queue.Push(value);
            all.Add(value);
        }
        all.Sort();
        for (var i = all.Count - 1; i >= 0; i--)
            Assert.Equal(all[i], queue.Pop());
        Assert.Equal("The PriorityQueue is empty.", Assert.Throws<InvalidOperationException>(() => queue.Top()).Message);
    }

    [Fact]
    public void A_released_list_is_reused_empty_and_a_double_release_is_refused()
    {
        var list = Brennik.ListPool<string>.Get();
        list.Add("rest");
        Brennik.ListPool<string>.Release(list);
        Brennik.ListPool<string>.Release(list);
        Assert.Equal(["Internal error. Trying to destroy object that is already released to pool."], TakeErrors());
        Assert.Same(list, Brennik.ListPool<string>.Get());
        Assert.Empty(list);
        Assert.NotSame(list, Brennik.ListPool<string>.Get());
    }

    [Fact]
    public void What_belongs_to_a_game_ends_with_it_the_newest_first_and_begins_anew()
    {
        var ended = new List<string>();
        var speed = new PerGame<int>(static () => 3);
        var first = new PerGame<Ending>(() => new Ending(() => ended.Add("first")));

        // What is used while others end begins anew as well, and ends with them.
        var second = new PerGame<Ending>(() => new Ending(() => ended.Add($"second at {speed.Value++}")));
        var (one, two) = (first.Value, second.Value);
        speed.Value = 5;
        Assert.Same(one, first.Value);
        GameSession.End();
        Assert.Equal(["second at 3", "first"], ended);
        Assert.Equal(3, speed.Value);
        Assert.NotSame(two, second.Value);
    }

    private sealed class Ending(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
