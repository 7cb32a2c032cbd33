namespace Brennik;

/// <summary>The paths of the downloaded script bundles and their manifest.</summary>
internal static class LuaBundleFiles
{
    public const string Manifest = "LuaAssetBundle/LuaAssetBundle.lua";

    /// <summary>The folder of downloaded script bundles, whose name is obfuscated while protection is on.</summary>
    public static string CacheFolder => $"{Application.PersistentDataFolder}/{EncryptMgr.GetEncryptPath("BundleCache")}";

    public static string CachedManifest => $"{CacheFolder}/{EncryptMgr.GetEncryptPath(Manifest)}";

    /// <returns>Whether there was one.</returns>
    public static bool DeleteCachedManifest()
    {
        if (!File.Exists(CachedManifest))
            return false;
        File.Delete(CachedManifest);
        return true;
    }
}
