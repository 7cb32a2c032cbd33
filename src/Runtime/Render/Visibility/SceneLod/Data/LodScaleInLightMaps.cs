using System.Numerics;

namespace SrpEngine.LOD;

/// <summary>An object's lightmap scale at each level, for authoring tools.</summary>
[Saved]
public struct LodScaleInLightMaps()
{
    public float[] scales = [];

    /// <summary>Names the object's prefab.</summary>
    public string key = "";
    public Vector3 position;
}
