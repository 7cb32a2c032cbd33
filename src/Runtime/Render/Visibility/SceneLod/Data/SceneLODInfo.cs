namespace SrpEngine.LOD;

/// <summary>One level of a mesh, and where to load it from.</summary>
[Saved]
public struct SceneLODInfo
{
    /// <summary>Identifies the level's mesh within the scene, for authoring tools.</summary>
    public int key;
    public int level;

    /// <summary>The screen size below which this level or a coarser one is used.</summary>
    public float screenSize;
    public string bundleName;
    public string assetName;
    public string subAssetName;
}
