namespace Brennik;

// Hot reload of changed script files, and extraction of the cached script bundles.
public sealed partial class RuntimeGmView
{
    private const int MaxReloadedFiles = 100;

    private readonly List<string> needUpdateFileList = [];

    /// <summary>Seconds since 1970 in local time; at first 0, so the first reload lists every file.</summary>
    private long lastLuaUpdateTimestamp;

    public static long GetCurTimestamp()
    {
        var timestamp = ToTimestamp(DateTime.Now);
        Log.Error($"{timestamp}");
        return timestamp;
    }

    public void OnGameStart() => lastLuaUpdateTimestamp = GetCurTimestamp();

    /// <summary>Sends the scripts the paths of the files that changed since the last reload.</summary>
    public void ReloadLua()
    {
        SearchAllChangeFile();
        Execute(string.Join(' ', needUpdateFileList.Prepend("/cmd ReloadLuaGm")));
        needUpdateFileList.Clear();
        lastLuaUpdateTimestamp = GetCurTimestamp();
    }

    /// <summary>Extracts the script bundles that the last update listed into plain files for debugging.</summary>
    public static void ReadLuaAssetBundle()
    {
        var list = LuaBundleFiles.Cached(LuaBundleFiles.HashList);
        if (!File.Exists(list))
        {
            Log.Error($"找不到Md5文件 {list}");
            return;
        }
        foreach (var (name, hash) in HashList.Parse(File.ReadAllBytes(list)))
        {
            if (!name.StartsWith("lua/", StringComparison.Ordinal))
                continue;

            // Bundles that equal the packaged ones were never downloaded.
            var cached = LuaBundleFiles.CachedBundle(name, hash);
            var bundle = LuaBundleLoader.Open(File.Exists(cached) ? cached : LuaBundleFiles.PackagedBundle(name, hash), name);
            if (bundle != null)
                Extract(bundle);
        }
        Log.Info($"解析完成{WorkingCopy.ExtractedLuaFolder}");
    }

    private static void Extract(Bundle bundle)
    {
        try
        {
            foreach (var asset in bundle.AssetNames)
            {
                var name = asset.Replace(".bytes", "").Replace("assets/game/luabundle", "").TrimStart('/');
                var script = bundle.Load<TextAsset>(asset);
                if (script != null && SafePath.TryJoin(WorkingCopy.ExtractedLuaFolder, name, out var path))
                    StagingFolder.WriteFile(path, script.Bytes);
                else
                    Log.Warning($"The asset '{asset}' is not a script inside the target folder, and is left out.");
            }
        }
        finally
        {
            bundle.Close(destroyObjects: true);
        }
    }

    private static long ToTimestamp(DateTime localTime) => (long)Math.Round((localTime - DateTime.UnixEpoch).TotalSeconds);

    private void SearchAllChangeFile()
    {
        needUpdateFileList.Clear();
        if (Directory.Exists(WorkingCopy.LuaFolder))
            SearchChangeFile(new DirectoryInfo(WorkingCopy.LuaFolder));
    }

    private void SearchChangeFile(DirectoryInfo folder)
    {
        foreach (var entry in folder.EnumerateFileSystemInfos())
        {
            if (entry is DirectoryInfo inner)
            {
                if (!inner.Name.EndsWith("fgui", StringComparison.Ordinal))
                    SearchChangeFile(inner);
            }
            else if (entry.Extension == ".lua" && ToTimestamp(entry.LastWriteTime) > lastLuaUpdateTimestamp && needUpdateFileList.Count < MaxReloadedFiles)
            {
                needUpdateFileList.Add(entry.FullName);
            }
        }
    }
}
