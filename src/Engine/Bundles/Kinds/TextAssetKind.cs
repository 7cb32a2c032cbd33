/*
 * Carries the bytes unchanged to the creation step, which makes the TextAsset from them.
 */
namespace Engine;

internal sealed class TextAssetKind() : AssetKind<byte[], TextAsset>("text")
{
    protected override byte[] Read(byte[] content, AssetSource source) => content;

    protected override TextAsset Make(byte[] decoded, AssetSource source) => new(decoded);
}
