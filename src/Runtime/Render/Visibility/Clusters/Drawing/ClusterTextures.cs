namespace SrpEngine.Cluster;

/// <summary>The texture arrays of a map. Copying the textures takes long, so they stay when its batches change.</summary>
internal sealed class ClusterTextures(ClusterData data)
{
    public readonly Texture2DArray?[] Atlases = [.. data.clusterTextureAtlas.Select(static atlas => CreateArray(atlas.subTextures, atlas.wrapMode, atlas.filterMode))];
    public readonly Texture2DArray? Lightmaps = CreateArray(data.lightmapAtlas, TextureWrapMode.Clamp, FilterMode.Bilinear);

    public void Destroy()
    {
        Array.ForEach(Atlases, EngineObject.DestroyNow);
        EngineObject.DestroyNow(Lightmaps);
    }

    private static Texture2DArray? CreateArray(List<Texture2D?> slices, TextureWrapMode wrapMode, FilterMode filterMode)
    {
        var array = Texture2DArray.From(slices);
        if (array != null)
            (array.WrapMode, array.FilterMode) = (wrapMode, filterMode);
        return array;
    }
}
