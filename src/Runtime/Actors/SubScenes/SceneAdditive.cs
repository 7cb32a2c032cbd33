using Brennik;

namespace Game;

/// <summary>
/// Loads a second scene from a bundle and shows it while this component is enabled. Components that name the same scene share it: it
/// shows while any of them is enabled, and is unloaded with the last.
/// </summary>
public sealed class SceneAdditive : Behaviour
{
    private const string SceneExtension = ".scene";

    /// <summary>The components that have been enabled and not yet destroyed.</summary>
    private static readonly HashSet<SceneAdditive> Users = [];
    private static readonly HashSet<string> Loading = [];

    public AssetID sceneAsset = new();

    private bool isShowing;

    /// <summary>Activates or deactivates all root objects of a scene.</summary>
    public static void ActiveScene(Scene scene, bool active)
    {
        foreach (var root in scene.Roots)
            root.SetActive(active);
    }

    public static void OnGameStop() => Loading.Clear();

    public string GetSceneName()
    {
        var name = sceneAsset.AssetName;
        return name.EndsWith(SceneExtension, StringComparison.Ordinal) ? name[..^SceneExtension.Length] : name;
    }

    protected override void OnEnable()
    {
        isShowing = true;
        Users.Add(this);
        var name = GetSceneName();
        if (Scenes.Find(name) is not null)
            Refresh(name);
        else if (Loading.Add(name))
            AssetManager.LoadLevel(sceneAsset, SceneLoadMode.Additive, () => OnLoaded(name));
    }

    protected override void OnDisable()
    {
        isShowing = false;
        Refresh(GetSceneName());
    }

    protected override void OnDestroy()
    {
        if (Users.Remove(this))
            Refresh(GetSceneName());
    }

    private static void OnLoaded(string name)
    {
        Loading.Remove(name);
        Refresh(name);
    }

    /// <summary>Shows, hides or unloads a scene according to its users. One that is still loading gets its turn afterwards.</summary>
    private static void Refresh(string name)
    {
        if (Loading.Contains(name) || Scenes.Find(name) is not { IsValid: true } scene || scene == Scenes.Active)
            return;
        var users = Users.Where(user => user.GetSceneName() == name).ToList();
        if (users.Count == 0)
            Scenes.Unload(scene);
        else
            ActiveScene(scene, users.Exists(static user => user.isShowing));
    }
}
