namespace Engine;

/// <summary>The game's timers, in seconds. They start near 0 and are constant during a frame, except for real time.</summary>
[ScriptType("Engine.Time")]
public static class Time
{
    private const float DefaultPhysicsStep = 0.02f;

    private const double MaxDeltaSeconds = 1.0 / 3.0;

    /// <summary>Overrides of <see cref="Scale"/>. Setting it cancels them, so that a pause which begins during slow motion lasts.</summary>
    public static readonly Overridable<float> ScaleState = new(static () => ref scale);

    private static Clock clock = new SystemClock();
    private static float scale = 1f;
    private static double realStart;
    private static double lastFrame;
    private static double unscaledDelta;
    private static double delta;
    private static double sceneStart;
    private static bool isStepping;

    /// <summary>The source of real time; setting it resets all timers.</summary>
    public static Clock Clock
    {
        get => clock;
        set
        {
            clock = value;
            Reset();
        }
    }

    // As floats, the times advance in steps of 1/16 s after six days.

    /// <summary>Game time, which runs as fast as <see cref="Scale"/> says.</summary>
    [ScriptMember("Now")] public static double ExactNow { get; private set; }

    /// <inheritdoc cref="ExactNow"/>
    public static float Now => (float)ExactNow;

    /// <summary>Scaled length of the last frame; the step's length inside a physics step.</summary>
    [ScriptMember] public static float DeltaTime => isStepping ? PhysicsStep : (float)delta;

    [ScriptMember("UnscaledNow")] public static double ExactUnscaledNow { get; private set; }

    public static float UnscaledNow => (float)ExactUnscaledNow;

    [ScriptMember] public static float UnscaledDeltaTime => isStepping ? PhysicsStep : (float)unscaledDelta;

    /// <summary>The step of the UI, which is as fast as the game. While that is paused it takes unscaled time, so that its menus work.</summary>
    public static float UiDeltaTime => scale > 0f ? DeltaTime : UnscaledDeltaTime;

    /// <summary>Real time: it advances during a frame and ignores the time scale. Offscreen runs count 1/30 s for each frame instead.</summary>
    [ScriptMember("RealNow")] public static double ExactRealNow => clock.Seconds - realStart;

    /// <inheritdoc cref="ExactRealNow"/>
    public static float RealNow => (float)ExactRealNow;

    /// <summary>Game time since the active scene was loaded.</summary>
    [ScriptMember("SinceSceneLoad")] public static double ExactSinceSceneLoad => ExactNow - sceneStart;

    /// <inheritdoc cref="ExactSinceSceneLoad"/>
    public static float SinceSceneLoad => (float)ExactSinceSceneLoad;

    /// <summary>How fast game time runs; 0 stops it. Reading it during slow motion gives the speed that follows, so it can be put back later.</summary>
    [ScriptMember("Scale"), Finite]
    public static float LastingScale
    {
        get => ScaleState.OwnValue();
        set => Scale = value;
    }

    /// <summary>How fast game time runs now; 0 stops it.</summary>
    public static float Scale
    {
        get => scale;
        set
        {
            if (!float.IsFinite(value))
                throw new ArgumentOutOfRangeException(null, "The time scale must be finite.");
            ScaleState.Clear(default(GlobalTarget));
            scale = MathF.Max(value, 0f);
        }
    }

    /// <summary>The physics clock: the sum of all physics steps, the running one included.</summary>
    [ScriptMember] public static double PhysicsNow { get; private set; }

    /// <summary>Length of a physics step.</summary>
    [ScriptMember, Finite]
    public static float PhysicsStep
    {
        get;
        set => field = float.IsFinite(value) ? MathF.Max(value, 0.0001f) : throw new ArgumentOutOfRangeException(null, "The physics step must be finite.");
    } = DefaultPhysicsStep;

    [ScriptMember] public static long FrameCount { get; private set; }

    internal static void BeginFrame()
    {
        clock.BeginFrame();
        var now = ExactRealNow;
        unscaledDelta = Math.Max(now - lastFrame, 0.0);
        lastFrame = now;
        ExactUnscaledNow += unscaledDelta;
        // The delta is clamped, so the game does not jump ahead after a long stall.
        delta = Math.Min(unscaledDelta, MaxDeltaSeconds) * Scale;
        ExactNow += delta;
        FrameCount++;
    }

    internal static void BeginPhysicsStep()
    {
        isStepping = true;
        PhysicsNow += PhysicsStep;
    }

    internal static void EndPhysicsStep() => isStepping = false;

    internal static void SceneStarted() => sceneStart = ExactNow;

    internal static void ResetSpeed() => (Scale, PhysicsStep) = (1f, DefaultPhysicsStep);

    private static void Reset()
    {
        realStart = clock.Seconds;
        lastFrame = unscaledDelta = delta = ExactUnscaledNow = sceneStart = ExactNow = 0.0;
    }
}
