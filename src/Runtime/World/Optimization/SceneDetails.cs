using Brennik;

/// <summary>Loads a map's detail scene additively, unless it is loaded already.</summary>
public sealed class SceneDetails : Behaviour
{
    public AssetID detailScene = AssetID.Empty;

    protected override void OnCreate()
    {
        if (detailScene.IsEmpty)
            return;
        var scene = Scenes.Find(Path.GetFileNameWithoutExtension(detailScene.AssetName));
        var exists = scene is { IsValid: true };
        Log.Info($"{exists}, {scene is { IsLoaded: true }}");
        if (!exists)
            AssetManager.LoadLevel(detailScene, SceneLoadMode.Additive);
    }
}
