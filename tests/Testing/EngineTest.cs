namespace Testing;

/// <summary>
/// Gives each test an empty world, a clock of its own and the shared display, and checks that nothing unexpected was logged. The
/// test's thread is the main thread, so such a test can't be <c>async</c>. Field initialisers run before the display is
/// acquired: make textures in the constructor.
/// </summary>
public abstract class EngineTest : IDisposable
{
    private readonly List<string> errors = [];

    protected EngineTest()
    {
        MainThread.Claim();
        TestDisplay.Acquire();
        Scenes.Reset();
        Time.Scale = 1f;
        Time.Clock = Clock = new FixedStepClock(0.02);
        Log.Output = TextWriter.Null;
        Log.Enabled = true;
        Log.Filter = LogKind.Info;
        Log.Written += CollectError;
    }

    protected FixedStepClock Clock { get; }

    /// <summary>The errors logged since the last call; a test that expects some takes them.</summary>
    protected string[] TakeErrors()
    {
        var taken = errors.ToArray();
        errors.Clear();
        return taken;
    }

    /// <summary>
    /// How many bytes a hundred runs allocate on this thread. The .NET runtime itself allocates now and then, so the result is the
    /// minimum of several rounds.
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
        Log.Written -= CollectError;
        Scenes.Reset();
        TestDisplay.Release();
        GC.SuppressFinalize(this);
        Assert.True(errors.Count == 0, string.Join('\n', errors));
    }

    private void CollectError(string message, string trace, LogKind kind)
    {
        if (kind is LogKind.Error or LogKind.Assert or LogKind.Exception)
            errors.Add(message);
    }
}
