using System.Diagnostics;
using System.Runtime.ExceptionServices;
using Scripting;

namespace Brennik;

/// <summary>Tells the running scripts which Lua source files have changed, so that they can reload them.</summary>
[ScriptOpen]
public static class DeveloperHotupdate
{
    private static readonly LuaFileTracker Files = new();

    private static string LuaDir => WorkingCopy.ConfiguredFolder is null ? LuaConst.luaDir : WorkingCopy.LuaFolder;

    /// <summary>Calls the scripts' <c>ExecuteHotUpdate</c> once for each changed module.</summary>
    public static void StartHotupdate() => Notify("ExecuteHotUpdate", "Hotupdate", static (function, modules) =>
    {
        var hasChanges = modules.Count > 0;
        ExceptionDispatchInfo? failure = null;
        modules.RemoveAll(module =>
        {
            try
            {
                function.Call(module.Replace('/', '.'));
                return true;
            }
            catch (Exception e)
            {
                failure ??= ExceptionDispatchInfo.Capture(e);
                return false;
            }
        });
        failure?.Throw();
        return hasChanges;
    });

    /// <summary>Records the current times; without this, the first scan reports every file.</summary>
    public static void CacheAllFileModifyTime()
    {
        var start = Stopwatch.GetTimestamp();
        Files.Scan(LuaDir);
        Log.Info($"[CacheAllFileModifyTime] cost time:{(int)Stopwatch.GetElapsedTime(start).TotalSeconds}");
    }

    /// <summary>Appends the module paths of all new and changed files.</summary>
    public static void GetNeedUpdateList([Filled] List<string> list) => list.AddRange(Files.ScanModules(LuaDir));

    /// <summary>Appends the full paths of the new and changed files in a folder.</summary>
    public static void GetAllLuaFiles(string folder, [Filled] List<string> list) => list.AddRange(Files.Scan(folder));

    /// <summary>
    /// Passes the changed modules to a Lua function and logs the outcome under the operation's name. Those that are still in the list
    /// after an error are offered again the next time.
    /// </summary>
    internal static void Notify(string functionName, string operation, Func<ScriptFunction, List<string>, bool> call)
    {
        if (!Application.IsPlaying || GameRoot.RunningScripts is not { } state)
            return;
        Log.Info("Start Hotupdate");
        List<string> modules = [];
        try
        {
            using var function = state.FindFunction(functionName);
            if (function is not null)
                modules = Files.ScanModules(LuaDir);
            Log.Info(function is not null && call(function, modules) ? $"{operation} Succ" : $"{operation} Fail");
        }
        catch
        {
            foreach (var module in modules)
                Files.Forget(Path.GetFullPath($"{LuaDir}/{module}.lua"));
            Log.Info($"{operation} Error");
            throw;
        }
    }
}
