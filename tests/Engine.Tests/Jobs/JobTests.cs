namespace Engine.Tests;

public sealed class JobTests : EngineTest
{
    [Fact]
    public void Every_item_is_done_once_and_steady_runs_allocate_nothing()
    {
        var results = new int[1007];
        void RunOnce(int frame)
        {
            var handle = Jobs.Schedule(new Add { Results = results, Value = frame }, results.Length);
            // As the game does: ask now and then, and take the results once they are there.
            while (!handle.IsCompleted)
                Thread.Yield();
            handle.Complete();
        }
        for (var frame = 0; frame < 300; frame++)
            RunOnce(frame);
        Assert.All(results, static result => Assert.Equal(299 * 300 / 2, result));

        var before = GC.GetTotalAllocatedBytes(precise: true);
        for (var frame = 0; frame < 2000; frame++)
            RunOnce(frame);
        // Less than the smallest object for each run: the thread pool may still grow a little.
        Assert.InRange(GC.GetTotalAllocatedBytes(precise: true) - before, 0, 2000 * 16);
    }

    [Fact]
    public void Jobs_complete_without_allocating_while_no_worker_is_free()
    {
        var results = new int[1007];
        var gate = new ManualResetEventSlim();
        try
        {
            for (var i = ThreadPool.ThreadCount + 4 * Environment.ProcessorCount; i > 0; i--)
                ThreadPool.UnsafeQueueUserWorkItem(static gate => gate.Wait(), gate, preferLocal: false);
            Assert.Equal(0, Allocated(() => Jobs.Run(new Add { Results = results, Value = 1 }, results.Length)));
            Assert.NotEqual(0, Assert.Single(results.Distinct()));
        }
        finally
        {
            gate.Set();
        }
    }

    [Fact]
    public void Completing_waits_for_all_items_and_old_handles_stay_completed()
    {
        var results = new int[10_000];
        var old = Jobs.Schedule(new Add { Results = results, Value = 1 }, results.Length);
        old.Complete();
        old.Complete();
        Assert.All(results, static result => Assert.Equal(1, result));

        using var hold = new ManualResetEventSlim();
        var blocked = Jobs.Schedule(new Hold { Gate = hold }, 1);
        Assert.False(blocked.IsCompleted);
        Assert.True(old.IsCompleted && default(JobHandle).IsCompleted && Jobs.Schedule(new Add(), 0).IsCompleted);
        default(JobHandle).Complete();
        hold.Set();
        blocked.Complete();
    }

    [Fact]
    public void A_failing_item_is_logged_and_the_others_are_done()
    {
        var results = new int[1000];
        Jobs.Schedule(new Add { Results = results, Value = 1, Failing = true }, results.Length).Complete();
        Assert.Equal(990, results.Sum());
        Assert.Equal(["InvalidOperationException: a hundredth"], TakeErrors());
    }

    private struct Add : IParallelJob
    {
        public int[] Results;
        public int Value;
        public bool Failing;

        public readonly void Execute(int index)
        {
            if (Failing && index % 100 == 50)
                throw new InvalidOperationException("a hundredth");
            Results[index] += Value;
        }
    }

    private struct Hold : IParallelJob
    {
        public ManualResetEventSlim Gate;

        public readonly void Execute(int index) => Gate.Wait();
    }
}
