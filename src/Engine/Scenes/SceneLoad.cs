namespace Engine;

/// <summary>A scene load that can be waited for.</summary>
[ScriptType("Engine.SceneManagement.SceneLoad")]
public sealed class SceneLoad : AsyncOperation
{
    private const float PreparationShare = 0.9f;

    internal SceneLoad(SceneAsset asset, SceneLoadMode mode)
    {
        Asset = asset;
        Mode = mode;
        Scene = new Scene(asset.Name) { IsLoaded = false };
    }

    internal SceneLoad(string error) => Finish(error);

    /// <summary>The scene, which has no objects before the load is done; none if it failed.</summary>
    [ScriptMember] public Scene? Scene { get; }

    public override float Progress => IsDone ? 1f : Preparation?.Progress * PreparationShare ?? 0f;

    /// <summary>The loading of what the scene needs, if that is done ahead.</summary>
    internal AsyncOperation? Preparation { get; init; }

    internal SceneAsset? Asset { get; }

    internal SceneLoadMode Mode { get; }
}
