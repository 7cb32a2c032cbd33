/*
 * Wraps the undecoded bytes and their source in a StoredScene, which gets the object's name.
 */
namespace Engine;

internal sealed class SceneAssetKind() : AssetKind<byte[], SceneAsset>("scene")
{
    protected override byte[] Read(byte[] content, AssetSource source) => content;

    protected override SceneAsset Make(byte[] decoded, AssetSource source) => new StoredScene(decoded, source) { Name = source.ObjectName };
}
