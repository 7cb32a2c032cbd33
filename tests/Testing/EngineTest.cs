using System.Diagnostics;
using System.Numerics;

namespace Testing;

/// <summary>
/// Gives each test an empty world with the default environment and quality, no input held, a clock of its own and the shared
/// display, and checks that nothing unexpected was logged and nothing shared was left changed. The test's thread is the main thread, so such a test can't be
/// <c>async</c>. Field initialisers run before the display is acquired: make textures in the constructor.
/// </summary>
public abstract class EngineTest : IDisposable
{
    // A wait gives up only past both limits: game time needs frames and other threads need real time.
    private const int WaitFrames = 5000;
    private const int WaitSeconds = 20;

    private readonly Balance balance;

    /// <summary>Locked, since any thread may log.</summary>
    private readonly List<string> errors = [];

    protected EngineTest()
    {
        MainThread.Claim();
        TestDisplay.Acquire();
        balance = new Balance();
        // An earlier test may have left it running, or pointing at folders that are deleted by now.
        Application.Reset(new ApplicationInfo { PersistentDataFolder = AppContext.BaseDirectory + "user" });
        Scenes.Reset();
        GameSession.End();
        Input.Reset();
        // Cancels the gesture of a button that was still held.
        GestureManager.Recognize();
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
        lock (errors)
        {
            var taken = errors.ToArray();
            errors.Clear();
            return taken;
        }
    }

    protected static void RunFrames(int count)
    {
        for (var frame = 0; frame < count; frame++)
            Frame.Run();
    }

    /// <summary>Runs frames until something is true that may depend on other threads.</summary>
    protected static void RunUntil(Func<bool> isReached)
    {
        const int framesWithoutSleep = 20;
        var start = Stopwatch.GetTimestamp();
        for (var frame = 0; !isReached(); frame++)
        {
            if (frame >= WaitFrames && Stopwatch.GetElapsedTime(start).TotalSeconds >= WaitSeconds)
                Assert.Fail($"The condition is still false after {frame} frames.");
            Frame.Run();
            Thread.Sleep(frame < framesWithoutSleep ? 0 : 1);
        }
    }

    /// <summary>Runs frames until something is true that depends on the main thread alone, so that the frames can be counted.</summary>
    protected static void RunUntil(Func<bool> isReached, int most)
    {
        for (var frame = 0; !isReached(); frame++)
        {
            Assert.True(frame < most, $"The condition is still false after {most} frames.");
            Frame.Run();
        }
    }

    protected static void AssertNear(Vector3 expected, Vector3 actual, float tolerance = 1e-4f) =>
        Assert.True(Vector3.Distance(expected, actual) <= tolerance, $"expected {expected}, got {actual}");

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
        string[] unexpected = [.. TakeErrors(), .. balance.Leftovers()];
        Assert.True(unexpected.Length == 0, string.Join('\n', unexpected));
    }

    private void CollectError(string message, string trace, LogKind kind)
    {
        if (kind is not (LogKind.Error or LogKind.Assert or LogKind.Exception))
            return;
        lock (errors)
            errors.Add(message);
    }
}
