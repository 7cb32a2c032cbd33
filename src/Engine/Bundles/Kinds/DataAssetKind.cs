namespace Engine;

/// <summary>Data assets: a record of saved fields and the name of the class.</summary>
internal sealed class DataAssetKind() : AssetKind<byte[], DataAsset>("data")
{
    protected override byte[] Read(byte[] content, AssetSource source) => content;

    protected override DataAsset Make(byte[] decoded, AssetSource source)
    {
        var asset = new DataAssetReader(decoded, source).Read();
        asset.Enable();
        return asset;
    }
}
