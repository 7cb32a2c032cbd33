namespace SrpEngine.LOD;

/// <summary>A mesh of the scene and its reduced meshes.</summary>
[Saved]
public struct SceneMeshInfo()
{
    /// <summary>The key under which the mesh pool keeps the levels.</summary>
    public int key;

    /// <summary>The source asset, for authoring tools.</summary>
    public string orginalGuid = "";

    /// <inheritdoc cref="orginalGuid"/>
    public long orginalFileID;

    /// <summary>The number of reduced meshes.</summary>
    public int lodCount;

    /// <summary>The screen size below which a renderer may be hidden.</summary>
    public float cullScreenSize;

    /// <summary>Indexed by level; entry 0 stands for the original mesh.</summary>
    public SceneLODInfo[] lods = [];

    /// <summary>The number of thresholds that a screen size falls below.</summary>
    public readonly int CalculateLodLevel(float screenSize)
    {
        for (var level = 0; level < lodCount; level++)
        {
            if (screenSize >= lods[level + 1].screenSize)
                return level;
        }
        return Math.Max(lodCount, 0);
    }
}
