namespace SrpEngine.Cluster;

/// <summary>Textures of one size and format that become the slices of a texture array.</summary>
[Saved]
public sealed class ClusterTextureAtlas
{
    public TextureWrapMode wrapMode;
    public FilterMode filterMode;

    /// <summary>For authoring tools; the array takes its mip count from the first texture.</summary>
    public int mipmapCount;

    /// <summary>For each slot, the built-in texture that stands in if it is empty.</summary>
    public List<string> defaultTextureNames = [];
    public List<Texture2D?> subTextures = [];
}
