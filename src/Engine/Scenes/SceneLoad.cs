namespace Engine;

/// <summary>A scene load that can be waited for.</summary>
public sealed class SceneLoad : AsyncOperation
{
    internal SceneLoad(SceneAsset asset, SceneLoadMode mode)
    {
        Asset = asset;
        Mode = mode;
        Scene = new Scene(asset.Name) { IsLoaded = false };
    }

    internal SceneLoad(string error) => Finish(error);

    /// <summary>The scene, which has no objects before the load is done; none if it failed.</summary>
    public Scene? Scene { get; }

    internal SceneAsset? Asset { get; }

    internal SceneLoadMode Mode { get; }
}
