namespace Engine;

/// <summary>A scene from a bundle.</summary>
internal sealed class StoredScene(byte[] data, AssetSource source) : SceneAsset
{
    public override IReadOnlyList<GameObject> Build() => TreeReader.ReadScene(data, source);

    /// <summary>Has workers decode what the scene refers to, and makes it bit by bit.</summary>
    internal override AsyncOperation? Prepare() => source.LoadLinks();
}
