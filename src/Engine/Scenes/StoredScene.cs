namespace Engine;

/// <summary>A scene from a bundle.</summary>
internal sealed class StoredScene(byte[] data, AssetSource source) : SceneAsset
{
    public override IReadOnlyList<GameObject> Build() => HierarchyReader.ReadScene(data, source);

    /// <summary>Decodes the scene's dependencies on worker threads and creates them over several frames.</summary>
    internal override AsyncOperation? Prepare() => source.LoadLinks();
}
