namespace Brennik;

/// <summary>Waits until a scene's bundle and its dependencies are there, then loads the scene.</summary>
internal sealed class WaitLoadLevelFull(AssetBundleItem? bundle, string sceneName, SceneLoadMode loadMode, bool sync) : WaitLoadLevel
{
    private SceneLoad? scene;

    /// <summary>A load that was refused.</summary>
    public WaitLoadLevelFull(string error) : this(null, "", default, sync: false) => Fail(error);

    public override bool StillWaiting => Error is null && scene is not { IsDone: true };

    public override float Progress => sync ? 1f : scene?.Progress ?? 0f;

    private protected override bool Update()
    {
        if (scene is null)
        {
            if (!bundle!.IsReady())
                return true;
            if (bundle.Error is { } error)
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
            scene = sync ? Scenes.Load(asset, loadMode) : Scenes.LoadAsync(asset, loadMode);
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
