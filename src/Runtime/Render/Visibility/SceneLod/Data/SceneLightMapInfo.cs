namespace SrpEngine.LOD;

/// <summary>A renderer's lightmap regions, indexed by level. A level without one keeps the current region.</summary>
[Saved]
public struct SceneLightMapInfo()
{
    public LightMapInfo[] lightMapInfos = [];
}
