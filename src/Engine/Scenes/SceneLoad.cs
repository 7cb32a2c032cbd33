namespace Engine;

/// <summary>A scene load that can be waited for.</summary>
[ScriptType("Engine.SceneManagement.SceneLoad")]
public sealed class SceneLoad : AsyncOperation
{
    private const float PreparationFraction = 0.9f;

    internal SceneLoad(SceneAsset asset, SceneLoadMode mode, int turn)
    {
        Asset = asset;
        Mode = mode;
        Scene = new Scene(asset.Name) { IsLoaded = false, Turn = turn };
    }

    internal SceneLoad(string error) => Finish(error);

    /// <summary>The scene, which has no objects before the load is done; null if it failed.</summary>
    [ScriptMember] public Scene? Scene { get; }

    public override float Progress => IsDone ? 1f : Preparation?.Progress * PreparationFraction ?? 0f;

    /// <summary>The preload of the scene's dependencies, if any.</summary>
    internal AsyncOperation? Preparation { get; init; }

    internal SceneAsset? Asset { get; }

    internal SceneLoadMode Mode { get; }
}
