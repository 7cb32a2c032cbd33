namespace Engine;

/// <summary>Assets that a worker makes as a whole.</summary>
internal sealed class WorkerAssetKind<TAsset>(string name, Func<byte[], AssetSource, TAsset> read) : AssetKind<TAsset, TAsset>(name)
    where TAsset : EngineObject
{
    protected override TAsset Read(byte[] content, AssetSource source) => read(content, source);

    protected override TAsset Make(TAsset decoded, AssetSource source) => decoded;
}
