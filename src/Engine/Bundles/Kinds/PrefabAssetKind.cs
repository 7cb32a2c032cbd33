/*
 * Passes the bytes through decoding unchanged; HierarchyReader builds the prefab from them in the
 * creation step.
 */
namespace Engine;

internal sealed class PrefabAssetKind() : AssetKind<byte[], GameObject>("template")
{
    protected override byte[] Read(byte[] content, AssetSource source) => content;

    protected override GameObject Make(byte[] decoded, AssetSource source) => HierarchyReader.ReadPrefab(decoded, source);
}
