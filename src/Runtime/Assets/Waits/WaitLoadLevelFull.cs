namespace Brennik;

/// <summary>Waits until a scene's bundle and its dependencies are there, then loads the scene.</summary>
internal sealed class WaitLoadLevelFull(AssetBundleItem? bundle, string sceneName, SceneLoadMode loadMode, bool sync) : WaitLoadLevel
{
    private readonly string levelName = Path.GetFileNameWithoutExtension(sceneName);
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
            scene = sync ? Scenes.Load(levelName, loadMode) : Scenes.LoadAsync(levelName, loadMode);
        }
        if (!scene.IsDone)
            return true;
        if (scene.Error is { } failure)
            Fail(failure);
        return false;
    }
}
