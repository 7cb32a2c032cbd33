namespace Brennik;

/// <summary>Hooks all Lua calls, and reports once a frame the functions whose call trees ran through thousands of calls.</summary>
[ScriptOpen]
public static class LuaMonitor
{
    private static LuaCallCounter? counter;
    private static CallbackChain<Action>.Link? listener;

    public static bool IsValid => GameRoot.RunningScripts is not null;

    /// <summary>A flag that tooling keeps here for itself.</summary>
    public static bool Profiling { get; set; }

    public static void Start()
    {
        if (GameRoot.RunningScripts is not { } state)
            return;
        counter ??= new LuaCallCounter();
        listener ??= Scheduler.AddFrameListener(counter.EndFrame);
        state.SetCallHook(counter.OnCallEvent);
    }

    /// <summary>Removes the hook; what it has found is still reported in the next frame.</summary>
    public static void Stop() => GameRoot.RunningScripts?.SetCallHook(null);

    internal static void OnGameStop()
    {
        if (listener is not null)
            Scheduler.RemoveFrameListener(listener);
        (listener, counter) = (null, null);
    }
}
