/*
 * Parses the manifest in the decoding step, so that the creation step only hands the finished
 * object on.
 */
namespace Engine;

internal sealed class ManifestAssetKind() : AssetKind<BundleManifest, BundleManifest>("manifest")
{
    protected override BundleManifest Read(byte[] content, AssetSource source) => BundleManifest.Parse(content);

    protected override BundleManifest Make(BundleManifest decoded, AssetSource source) => decoded;
}
