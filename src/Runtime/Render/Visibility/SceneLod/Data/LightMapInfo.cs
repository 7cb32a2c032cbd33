using System.Numerics;

namespace SrpEngine.LOD;

/// <summary>A renderer's lightmap region at one level.</summary>
[Saved]
public struct LightMapInfo
{
    public int level;

    /// <summary>The index among the lightmaps of that level; negative without a lightmap.</summary>
    public int lightMapIndex;
    public Vector4 lightmapScaleOffset;
}
