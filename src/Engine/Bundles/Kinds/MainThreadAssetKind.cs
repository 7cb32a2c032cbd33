namespace Engine;

/// <summary>Assets that the main thread makes from their bytes, as they may refer to others.</summary>
internal sealed class MainThreadAssetKind<TAsset>(string name, Func<byte[], AssetSource, TAsset> make) : AssetKind<byte[], TAsset>(name)
    where TAsset : EngineObject
{
    protected override byte[] Read(byte[] content, AssetSource source) => content;

    protected override TAsset Make(byte[] decoded, AssetSource source) => make(decoded, source);
}
