namespace Engine.Tests;

/// <summary>Gives each test an empty world with a clock of its own and checks that nothing unexpected was logged.</summary>
public abstract class EngineTest : IDisposable
{
    private readonly List<string> errors = [];

    protected EngineTest()
    {
        MainThread.Claim();
        Scenes.Reset();
        Time.Scale = 1f;
        Time.Clock = Clock = new SteadyClock(0.02);
        Log.Output = TextWriter.Null;
        Log.Enabled = true;
        Log.Filter = LogKind.Info;
        Log.Written += Note;
    }

    protected SteadyClock Clock { get; }

    /// <summary>The errors logged since the last call; a test that expects some takes them.</summary>
    protected string[] TakeErrors()
    {
        var taken = errors.ToArray();
        errors.Clear();
        return taken;
    }

    /// <summary>
    /// How many bytes a hundred runs allocate on this thread. What the runtime itself takes now and then doesn't count, so the least of
    /// some rounds holds.
    /// </summary>
    protected static long Allocated(Action run)
    {
        var least = long.MaxValue;
        for (var round = 0; round < 5; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 100; i++)
                run();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }

    public virtual void Dispose()
    {
        Log.Written -= Note;
        Scenes.Reset();
        GC.SuppressFinalize(this);
        Assert.True(errors.Count == 0, string.Join('\n', errors));
    }

    private void Note(string message, string trace, LogKind kind)
    {
        if (kind is LogKind.Error or LogKind.Assert or LogKind.Exception)
            errors.Add(message);
    }
}
