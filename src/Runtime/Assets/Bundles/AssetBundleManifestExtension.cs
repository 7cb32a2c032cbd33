using System.Globalization;

namespace Brennik;

/// <summary>Derives a version from the contents of a bundle manifest.</summary>
public static class AssetBundleManifestExtension
{
    /// <summary>A short string that differs between versions of the game's assets: it depends on the hashes of all bundles.</summary>
    [ScriptMember]
    public static string CalculateVersion(this BundleManifest manifest)
    {
        const int prime = 397;
        var version = prime;
        foreach (var bundle in manifest.AllBundles.Concat(manifest.AllBundlesWithVariants))
            version = unchecked(version * prime) ^ manifest.GetHash(bundle).GetHashCode();
        return version.ToString("X4", CultureInfo.InvariantCulture);
    }
}
