namespace Brennik;

/// <summary>Hooks all Lua calls, and reports once a frame the functions whose call trees ran through thousands of calls.</summary>
[ScriptOpen]
public static class LuaMonitor
{
    private static readonly PerGame<LuaCallCounter> counter = new(static () => new LuaCallCounter());

    public static bool IsValid => GameRoot.RunningScripts is not null;

    /// <summary>A flag that tooling keeps here for itself.</summary>
    [OutlivesRestart] public static bool Profiling { get; set; }

    public static void Start()
    {
        if (GameRoot.RunningScripts is not { } state)
            return;
        state.SetCallHook(counter.Value.OnCallEvent);
    }

    /// <summary>Removes the hook; what it has found is still reported in the next frame.</summary>
    public static void Stop() => GameRoot.RunningScripts?.SetCallHook(null);
}
