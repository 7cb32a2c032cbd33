namespace SrpEngine.Terrain;

/// <summary>Lets tools find a layer's object by the path it had when it was assigned, after it was renamed or moved.</summary>
public sealed class TerrainLayerObjectProxy : Behaviour
{
    public string? orignalLayerPath;

    /// <summary>Searches the active objects of the active scene.</summary>
    public static GameObject? SearchLayerObject(string layerPath)
    {
        if (Scenes.Active is not { IsLoaded: true, IsValid: true } scene)
            return null;
        foreach (var proxy in scene.Roots.SelectMany(static root => root.GetComponentsInChildren<TerrainLayerObjectProxy>()))
        {
            if (proxy.orignalLayerPath == layerPath && proxy.GameObject.ActiveInHierarchy)
                return proxy.GameObject;
        }
        return null;
    }
}
