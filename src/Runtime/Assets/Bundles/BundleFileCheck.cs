namespace Brennik;

/// <summary>Finds corrupt bundle files in the download caches before they are used, while another copy can still take their place.</summary>
internal static class BundleFileCheck
{
    /// <summary>Whether every asset of the file can be read. Thread-safe.</summary>
    public static bool IsIntact(string path) => HasHashOfItsName(path) || Bundle.IsIntact(path);

    /// <summary>The fast path: hashing a file costs a fraction of inflating it.</summary>
    public static bool HasHashOfItsName(string path)
    {
        if (AssetBundleCache.HashIn(path) is not { IsValid: true } hash)
            return false;
        try
        {
            using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            return Hash128.Of(file) == hash;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
