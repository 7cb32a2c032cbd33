namespace SrpEngine.Terrain;

/// <summary>What ground and detail layers share: a scene object, which an asset can only name by its path.</summary>
public abstract class TerrainLayerBase
{
    /// <summary>The names from the root down to the layer's object, joined by "/".</summary>
    public string? layerPath;

    private GameObject? _layerObject;

    /// <summary>The layer's object; it is looked up by its path while there is no live one.</summary>
    public GameObject? layerObject
    {
        get
        {
            if (_layerObject == null && !string.IsNullOrEmpty(layerPath))
                _layerObject = GameObject.Find(layerPath);
            return _layerObject;
        }
        set
        {
            _layerObject = value;
            layerPath = TerrainUtility.GetGameObjectPath(value, "/");
            value.OrNull()?.GetOrAddComponent<TerrainLayerObjectProxy>().orignalLayerPath = layerPath;
        }
    }

    /// <summary>
    /// Looks the object up for the terrain that shows the layer now, since another map may have the same path. One that leads to another terrain
    /// with the same asset means this one, and so does one that leads nowhere from the instance of a prefab, which has another name.
    /// </summary>
    internal void FindObject(SRPTerrain terrain)
    {
        if (TerrainUtility.GetGameObjectPath(terrain.GameObject, "/") == layerPath)
        {
            _layerObject = terrain.GameObject;
            return;
        }
        var root = terrain.Transform.Root;
        if (layerObject.OrNull()?.Transform.Root != root && layerPath?.StartsWith(root.Name + "/", StringComparison.Ordinal) == true
            && root.Find(layerPath[(root.Name.Length + 1)..]) is var own && own != null)
            _layerObject = own.GameObject;
        var isTerrain = layerObject.OrNull() is { } found
            ? found.GetComponent<SRPTerrain>().OrNull()?.terrainData == terrain.terrainData
            : terrain.Name.StartsWith(Path.GetFileName(layerPath) ?? "", StringComparison.Ordinal);
        if (isTerrain)
            _layerObject = terrain.GameObject;
    }

    /// <summary>Has the object looked up again by its path.</summary>
    internal void ForgetObject() => _layerObject = null;
}
