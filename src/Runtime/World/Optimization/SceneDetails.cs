using System.Collections;
using Brennik;

/// <summary>Loads a map's detail scene additively, unless it is loaded already.</summary>
public sealed class SceneDetails : Behaviour
{
    public AssetID detailScene = AssetID.Empty;

    protected override void OnCreate()
    {
        if (detailScene.IsEmpty)
            return;
        var name = Path.GetFileNameWithoutExtension(detailScene.AssetName);
        var scene = Scenes.Find(name);
        Log.Info($"{scene is not null}, {scene is { IsLoaded: true }}");
        if (scene is null)
            Scheduler.RunCoroutine(HoldBundle(AssetManager.AddLevel(detailScene, GameObject.Scene), name));
    }

    /// <summary>The scene may outlast the component, and its bundle has to stay open as long.</summary>
    private static IEnumerator HoldBundle(WaitLoadLevel load, string name)
    {
        yield return load;
        if (load.Error is { } error && !load.IsReplaced)
            Log.Error(error);
        for (var scene = Scenes.Find(name); scene is { IsValid: true };)
            yield return null;
        load.ReleaseBundle();
    }
}
