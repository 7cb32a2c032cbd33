namespace Brennik;

/// <summary>Tracks the local Lua files that the scripts have loaded, so that a quick reconnect can reload those that changed.</summary>
[ScriptOpen]
[OutlivesRestart]
public sealed class RuntimeReconnect : Singleton<RuntimeReconnect>
{
    private readonly LuaFileTracker files = new();

    /// <summary>Empty until one of the login's options for local files is on.</summary>
    private string luaDir = "";

    public void CalcLuaDir()
    {
        var manager = RuntimeGUIMgr.Instance;
        if (!manager.IsGUIOpening())
            return;
        if (manager.IsDebugLuaAB())
            luaDir = WorkingCopy.ExtractedLuaFolder;
        else if (manager.IsUseLocalLuaFile())
            luaDir = WorkingCopy.LuaFolder;
    }

    public string GetLuaFilePath(string luaFileName) => luaDir.Length > 0 ? $"{luaDir}/{luaFileName}.lua" : "";

    public void CacheLuaLastWriteTime(string luaFileName)
    {
        CalcLuaDir();
        var path = GetLuaFilePath(luaFileName);
        if (File.Exists(path))
            files.Record(Path.GetFullPath(path));
    }

    /// <summary>The dotted names of the recorded modules that changed, each followed by "|".</summary>
    public string GetHotupdateList() => LuaFileTracker.JoinModules(files.TakeChanged().Select(file => LuaFileTracker.ModulePath(luaDir, file)));

    /// <summary>Appends the module paths of all new and changed files.</summary>
    public void GetNeedUpdateList([Filled] List<string> list) => list.AddRange(files.ScanModules(luaDir));

    /// <summary>Appends the full paths of the new and changed files in a folder.</summary>
    public void GetAllLuaFiles(string folder, [Filled] List<string> list) => list.AddRange(files.Scan(folder));

    public void Reconnect()
    {
        using var reconnect = GameRoot.RunningScripts?.FindFunction("ExecuteQuickReconnect");
        reconnect?.Call();
    }
}
