using Scripting;

namespace Brennik;

/// <summary>Reads script files out of the script bundles, in the player's download cache or in the package.</summary>
public sealed class LuaBundleLoader : ScriptLoader
{
    private const string Root = "Assets/Game/LuaBundle/";

    private readonly Dictionary<string, string> lookup = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Bundle> assetBundleDict = new(StringComparer.Ordinal);
    private readonly Dictionary<string, string> sourceFiles = new(StringComparer.Ordinal);
    private readonly HashSet<string> notSaveBundleMap = new(StringComparer.Ordinal);

    /// <summary>How many script files are known.</summary>
    public int Count => lookup.Count;

    public override byte[]? Read(string name) => BaseScripts.Read(name) ?? ReadFile(name);

    /// <summary>The path below the game's folder, as the packer has stored it with the script; by default in "lua".</summary>
    public override string FileOf(string name) =>
        sourceFiles.GetValueOrDefault(GetLuaFileFullPath(name)) ?? $"lua/{name}{(name.EndsWith(".lua", StringComparison.Ordinal) ? "" : ".lua")}";

    public byte[]? ReadFile(string fileName) => RuntimeGUIMgr.Instance.IsGUIOpening() && RuntimeGUIMgr.Instance.IsUseLocalLuaFile()
        ? LocalScripts.Read(fileName)
        : ReadAssetBundleFile(fileName);

    public bool IsLuaFileExist(string fileName) => lookup.ContainsKey(GetLuaFileFullPath(fileName));

    /// <summary>Names the bundle of a script file; the first one to do so wins.</summary>
    public void AddLuaBundle(string luaFile, string luaBundle) => lookup.TryAdd(luaFile.ToLowerInvariant(), luaBundle);

    /// <summary>Points a script file at another bundle. Neither the old nor the new one is held open from then on.</summary>
    public void OverrideLuaBundle(string fileName, string bundleName)
    {
        var key = GetLuaFileFullPath(fileName);
        if (lookup.TryGetValue(key, out var old))
            NeverCache(old);
        lookup[key] = bundleName;
        NeverCache(bundleName);
    }

    /// <summary>Closes all bundles that are held open.</summary>
    public void PruneLuaBundles()
    {
        foreach (var bundle in assetBundleDict.Values)
            bundle.Close(destroyObjects: true);
        assetBundleDict.Clear();
    }

    /// <summary>Lets the bootstrap name the bundles of the scripts.</summary>
    public void RegisterAddLuaBundle(ScriptState state) => state.SetFunction("AddLuaBundle", stack =>
    {
        AddLuaBundle(Name(1), Name(2));
        return 0;

        string Name(int index) => stack.String(index) ?? throw new ScriptValueException(index, $"string expected, got {stack.TypeName(index)}");
    });

    /// <summary>Tells the loader of all script bundles, before any script of the game runs.</summary>
    public void SetupLuaLoader(ScriptState state)
    {
        Log.Info("Start setup lua lookup");
        state.SetFunction("VerifyLuaBundle", static stack =>
        {
            stack.Push(VerifyCachedBundle(stack.String(1)!));
            return 1;
        });
        state.SetFunction("ReadLuaList", static stack =>
        {
            stack.Push(ScriptUpdate.ReadList());
            return 1;
        });
        state.SetFunction("DropLuaList", static _ =>
        {
            ScriptUpdate.DropList();
            return 0;
        });
        using var stream = typeof(LuaBundleLoader).Assembly.GetManifestResourceStream("bootstrap.lua")!;
        using var reader = new StreamReader(stream);
        state.Run(reader.ReadToEnd(), "=bootstrap");
        Log.Info($"setup lua lookup complete, lua count:{Count}");
    }

    /// <summary>"lib/startup", with or without ".lua", becomes the name that the file has in its bundle.</summary>
    private static string GetLuaFileFullPath(string name)
    {
        if (!name.EndsWith(".lua", StringComparison.Ordinal) && !name.EndsWith(".lua.bytes", StringComparison.Ordinal))
            name += ".lua";
        if (!name.EndsWith(".bytes", StringComparison.Ordinal))
            name += ".bytes";
        return (Root + name).ToLowerInvariant();
    }

    private byte[]? ReadAssetBundleFile(string fileName)
    {
        var key = GetLuaFileFullPath(fileName);
        if (!lookup.TryGetValue(key, out var bundlePath))
        {
            Log.Error($"Load lua file failed: {key}, bundle is not existed.");
            return null;
        }
        var isCached = !notSaveBundleMap.Contains(bundlePath);
        // One that was closed elsewhere is opened again.
        if (!assetBundleDict.TryGetValue(bundlePath, out var bundle) || bundle == null)
        {
            bundle = Open(bundlePath, fileName);
            if (bundle == null)
                return null;
            if (isCached)
                assetBundleDict[bundlePath] = bundle;
        }
        byte[]? content = null;
        if (bundle.Load(key, typeof(TextAsset)) is TextAsset text)
        {
            content = text.Bytes;
            if (text.Name.EndsWith(".lua", StringComparison.Ordinal))
                sourceFiles[key] = text.Name;
            Bundle.Unload(text);
        }
        else
        {
            Log.Error($"Load lua file failed: {fileName}, can not load asset fomr bundle.");
        }
        if (!isCached)
            bundle.Close(destroyObjects: true);
        return content;
    }

    internal static Bundle? Open(string bundlePath, string fileName)
    {
        var loadPath = bundlePath;
        if (EncryptMgr.IsEncryptAsset() && !bundlePath.StartsWith(LuaBundleFiles.CacheFolder + "/", StringComparison.Ordinal))
        {
            var inPackage = bundlePath.Replace(Application.StreamingAssetsFolder, "");
            var copy = $"{Application.PersistentDataFolder}/{EncryptMgr.GetEncryptPath("DecryptLuaCache" + inPackage)}";
            if (EncryptMgr.DecryptAssetBundle(bundlePath, copy))
                loadPath = copy;
            // The decrypted copy is reused from run to run, so a corrupt one is made again.
            if (loadPath == copy && !VerifyCachedBundle(copy))
                EncryptMgr.DecryptAssetBundle(bundlePath, copy);
        }
        var bundle = Bundle.Open(loadPath);
        if (bundle == null)
            Log.Error($"[LuaBundleLoader] Loading the bundle file is failed! {bundlePath}, {fileName}, {loadPath}");
        return bundle;
    }

    /// <summary>Reports and deletes a corrupt file.</summary>
    /// <returns>Whether the file is intact.</returns>
    private static bool VerifyCachedBundle(string path)
    {
        // A signature holds for the hashes in the list, so a file must have that of its name.
        if (OperatorSignature.IsRequired ? BundleFileCheck.HasHashOfItsName(path) : BundleFileCheck.IsIntact(path))
            return true;
        Log.Error($"[LuaBundleLoader] The cached bundle {path} is corrupt and is deleted.");
        SrpEngine.FilesUtility.DeleteFile(path);
        return false;
    }

    private void NeverCache(string bundlePath)
    {
        if (notSaveBundleMap.Add(bundlePath) && assetBundleDict.Remove(bundlePath, out var bundle))
            bundle.Close(destroyObjects: true);
    }
}
