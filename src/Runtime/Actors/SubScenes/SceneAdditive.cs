using System.Collections;
using Brennik;

namespace Game;

/// <summary>
/// Loads a second scene from a bundle and shows it while this component is enabled. Components that name the same scene share it: it
/// shows while any of them is enabled, and is unloaded with the last, which also releases its bundle.
/// </summary>
public sealed class SceneAdditive : Behaviour
{
    private const string SceneExtension = ".scene";

    /// <summary>The components that have been enabled and not yet destroyed.</summary>
    private static readonly HashSet<SceneAdditive> Users = [];
    private static readonly PerGame<HashSet<string>> Loading = new(static () => []);

    /// <summary>For each scene that was loaded here, the load, which holds a reference on the bundle.</summary>
    private static readonly PerGame<Dictionary<string, WaitLoadLevel>> Loads = new(static () => []);

    public AssetID sceneAsset = AssetID.Empty;

    private bool isShowing;

    /// <summary>Activates or deactivates all root objects of a scene.</summary>
    public static void ActiveScene(Scene scene, bool active)
    {
        foreach (var root in scene.Roots)
            root.SetActive(active);
    }

    /// <summary>The name that the loaded scene has: that of its file, without folder and extension.</summary>
    public string GetSceneName()
    {
        var name = Path.GetFileName(sceneAsset.AssetName);
        return name.EndsWith(SceneExtension, StringComparison.Ordinal) ? name[..^SceneExtension.Length] : name;
    }

    protected override void OnEnable()
    {
        isShowing = true;
        Users.Add(this);
        var name = GetSceneName();
        if (Scenes.Find(name) is not null)
            Refresh(name);
        else if (Loading.Value.Add(name))
            Load(name);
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

    private static void ReleaseBundle(string name)
    {
        if (Loads.Value.Remove(name, out var load))
            load.ReleaseBundle();
    }

    private static IEnumerator AwaitLoad(WaitLoadLevel waiting, string name)
    {
        yield return waiting;
        Loading.Value.Remove(name);
        if (waiting.IsReplaced && Users.FirstOrDefault(user => user.isShowing && user.GetSceneName() == name) is { } user)
        {
            // The load was for the last map, and this one wants the same scene.
            user.OnEnable();
            yield break;
        }
        if (waiting.Error is { } error && !waiting.IsReplaced)
            Log.Error(error);
        Refresh(name);
    }

    /// <summary>Shows, hides or unloads a scene according to its users. One that is still loading gets its turn afterwards.</summary>
    private static void Refresh(string name)
    {
        var scene = Scenes.Find(name);
        if (Loading.Value.Contains(name) || scene == Scenes.Active)
            return;
        var users = Users.Where(user => user.GetSceneName() == name).ToList();
        if (users.Count == 0)
        {
            if (scene is not null)
                Scenes.Unload(scene);
            ReleaseBundle(name);
        }
        else if (scene is not null)
        {
            ActiveScene(scene, users.Exists(static user => user.isShowing));
        }
    }

    private void Load(string name)
    {
        // An earlier load still holds its reference if it failed, or if somebody else has unloaded the scene.
        ReleaseBundle(name);
        var waiting = Loads.Value[name] = AssetManager.LoadLevel(sceneAsset, SceneLoadMode.Additive);
        Scheduler.RunCoroutine(AwaitLoad(waiting, name));
    }
}
