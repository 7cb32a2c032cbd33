namespace SrpEngine;

// Assets that end with their scene or with the game.
public sealed partial class SRPEngine
{
    private static readonly HashSet<EngineObject> AssetsNeedUnloadWhenGameRestart = [];
    private static readonly HashSet<EngineObject> AssetsNeedUnloadWhenSceneChange = [];

    /// <summary>Has an asset unloaded when the game restarts, or already when the scene changes.</summary>
    public static void AddAsset(EngineObject asset, bool unloadWhenSceneChange) =>
        (unloadWhenSceneChange ? AssetsNeedUnloadWhenSceneChange : AssetsNeedUnloadWhenGameRestart).Add(asset);

    public static void RemoveAsset(EngineObject asset)
    {
        AssetsNeedUnloadWhenGameRestart.Remove(asset);
        AssetsNeedUnloadWhenSceneChange.Remove(asset);
    }

    /// <summary>Another scene is about to be loaded.</summary>
    public static void OnPrepareChangeScene() => Unload(AssetsNeedUnloadWhenSceneChange);

    /// <summary>The game is about to restart.</summary>
    public static void UnloadAllAssets()
    {
        Unload(AssetsNeedUnloadWhenGameRestart);
        Unload(AssetsNeedUnloadWhenSceneChange);
    }

    private static void Unload(HashSet<EngineObject> assets)
    {
        // An asset may take itself or others out of the set at its end.
        EngineObject[] all = [.. assets];
        assets.Clear();
        foreach (var asset in all)
            EngineObject.DestroyNow(asset);
    }
}
