namespace Brennik;

/// <summary>Lets the scripts restart themselves with the modules that have changed.</summary>
[ScriptOpen]
public static class DeveloperQuickRestart
{
    public static void Restart() => DeveloperHotupdate.Notify("ExecuteQuickRestart", "QuickRestart", static (function, modules) =>
    {
        function.Call(LuaFileTracker.JoinModules(modules));
        return true;
    });
}
