namespace Brennik;

/// <summary>Waits until a scene's bundle and its dependencies are there, then loads the scene.</summary>
/// <param name="bundle">The bundle.</param>
/// <param name="sceneName">The scene's name in it.</param>
/// <param name="loadMode">Whether the scene replaces the others.</param>
/// <param name="sync">Whether to load without waiting for worker threads.</param>
/// <param name="turn">When the scene was asked for, since fetching the bundle may take longer than the player stays on the map.</param>
internal sealed class WaitLoadLevelFull(AssetBundleItem? bundle, string sceneName, SceneLoadMode loadMode, bool sync, int turn) : WaitLoadLevel
{
    private SceneLoad? scene;

    /// <summary>A load that was refused.</summary>
    public WaitLoadLevelFull(string error) : this(null, "", default, sync: false, Scenes.TakeTurn()) => Fail(error);

    public override bool StillWaiting => Error is null && scene is not { IsDone: true };

    internal override bool IsReplaced => Error is not null && Scenes.IsReplaced(turn);

    public override float Progress => sync ? 1f : scene?.Progress ?? 0f;

    internal override void ReleaseBundle() => bundle?.Release();

    private protected override bool Update()
    {
        if (scene is null)
        {
            if (Scenes.IsReplaced(turn))
            {
                Fail($"The scene '{sceneName}' was replaced by '{Scenes.Active.Name}' before it was there.");
                return false;
            }
            if (!bundle!.IsReady())
                return true;
            if (bundle.GetError(needsAll: true) is { } error)
            {
                Fail(error);
                return false;
            }
            if (FindScene(bundle.AssetBundle!) is not { } asset)
            {
                AssetManager.WarnIfOutdated(bundle.AssetBundle!, sceneName);
                Fail($"The bundle {bundle.BundleName} has no scene '{sceneName}'.");
                return false;
            }
            scene = sync ? Scenes.Load(asset, loadMode, turn) : Scenes.LoadAsync(asset, loadMode, turn);
        }
        if (!scene.IsDone)
            return true;
        if (scene.Error is { } failure)
            Fail(failure);
        return false;
    }

    /// <summary>The scene may also be asked for by a path from before it was packed, of which only the file name counts.</summary>
    private SceneAsset? FindScene(Bundle source) =>
        source.Load<SceneAsset>(sceneName).OrNull() ?? source.Load<SceneAsset>(Path.GetFileNameWithoutExtension(sceneName));
}
