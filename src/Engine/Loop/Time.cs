namespace Engine;

/// <summary>The clocks of the game, in seconds. They start near 0 and are fixed during a frame, except for the real one.</summary>
[ScriptType("Engine.Time")]
public static class Time
{
    private const double LongestFrame = 1.0 / 3.0;

    private static Clock clock = new SystemClock();
    private static double realStart;
    private static double lastFrame;
    private static double unscaledDelta;
    private static double delta;
    private static double unscaledNow;
    private static double sceneStart;
    private static bool isStepping;

    /// <summary>Where real time comes from; setting it starts all clocks anew.</summary>
    public static Clock Clock
    {
        get => clock;
        set
        {
            clock = value;
            Reset();
        }
    }

    /// <summary>Game time, which runs as fast as <see cref="Scale"/> says.</summary>
    [ScriptMember] public static float Now => (float)ExactNow;

    /// <summary>Scaled length of the last frame; the step's length inside a physics step.</summary>
    [ScriptMember] public static float DeltaTime => isStepping ? PhysicsStep : (float)delta;

    [ScriptMember] public static float UnscaledNow => (float)unscaledNow;

    [ScriptMember] public static float UnscaledDeltaTime => isStepping ? PhysicsStep : (float)unscaledDelta;

    /// <summary>Runs on during a frame and whatever the scale is.</summary>
    [ScriptMember] public static float RealNow => (float)ExactRealNow;

    /// <summary>Game time since the active scene was loaded.</summary>
    [ScriptMember] public static float SinceSceneLoad => (float)(ExactNow - sceneStart);

    /// <summary>How fast game time runs; 0 stops it.</summary>
    [ScriptMember]
    public static float Scale
    {
        get;
        set => field = MathF.Max(value, 0f);
    } = 1f;

    /// <summary>Length of a physics step.</summary>
    [ScriptMember]
    public static float PhysicsStep
    {
        get;
        set => field = MathF.Max(value, 0.0001f);
    } = 0.02f;

    [ScriptMember] public static long FrameCount { get; private set; }

    internal static double ExactNow { get; private set; }

    internal static double ExactRealNow => clock.Seconds - realStart;

    internal static void BeginFrame()
    {
        clock.BeginFrame();
        var now = ExactRealNow;
        unscaledDelta = Math.Max(now - lastFrame, 0.0);
        lastFrame = now;
        unscaledNow += unscaledDelta;
        // After a long stop the game goes on where it was instead of jumping ahead.
        delta = Math.Min(unscaledDelta, LongestFrame) * Scale;
        ExactNow += delta;
        FrameCount++;
    }

    internal static void BeginPhysicsStep() => isStepping = true;

    internal static void EndPhysicsStep() => isStepping = false;

    internal static void SceneStarted() => sceneStart = ExactNow;

    private static void Reset()
    {
        realStart = clock.Seconds;
        lastFrame = unscaledDelta = delta = unscaledNow = sceneStart = ExactNow = 0.0;
    }
}
