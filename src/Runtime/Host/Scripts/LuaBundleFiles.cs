namespace Brennik;

/// <summary>The paths of the downloaded script bundles and their manifest.</summary>
internal static class LuaBundleFiles
{
    public const string Manifest = "LuaAssetBundle/LuaAssetBundle.lua";
    public const string HashList = "LuaAssetBundle/lua_md5_list.txt";

    /// <summary>The folder of downloaded script bundles, whose name is obfuscated while protection is on.</summary>
    public static string CacheFolder => $"{Application.PersistentDataFolder}/{EncryptMgr.GetEncryptPath("BundleCache")}";

    public static string CachedManifest => Cached(Manifest);

    /// <exception cref="IOException">The name leads out of the cache folder.</exception>
    public static string Cached(string name) => SafePath.Join(CacheFolder, EncryptMgr.GetEncryptPath(name));

    public static string CachedBundle(string name, Hash128 hash) => Cached($"LuaAssetBundle/{name}-{hash}");

    public static string PackagedBundle(string name, Hash128 hash) =>
        SafePath.Join(Application.StreamingAssetsFolder, $"AssetBundle/LuaAssetBundle/{name}-{hash}");

    /// <summary>The package's own list of scripts; empty if it has none.</summary>
    public static byte[] ReadPackagedManifest()
    {
        var path = $"{Application.StreamingAssetsFolder}/AssetBundle/{Manifest}";
        if (EncryptMgr.IsEncryptAsset())
            return System.Text.Encoding.UTF8.GetBytes(EncryptMgr.ReadEncryptFile(path));
        return File.Exists(path) ? File.ReadAllBytes(path) : [];
    }

    /// <returns>Whether there was one.</returns>
    public static bool DeleteCachedManifest()
    {
        ScriptUpdate.Forget();
        if (!File.Exists(CachedManifest))
            return false;
        File.Delete(CachedManifest);
        return true;
    }
}
