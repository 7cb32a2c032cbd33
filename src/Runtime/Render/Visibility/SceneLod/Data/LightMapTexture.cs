namespace SrpEngine.LOD;

/// <summary>The lightmaps baked for one level. Null entries take no index.</summary>
[Saved]
public struct LightMapTexture()
{
    public Texture2D?[] lightmapColors = [];
}
