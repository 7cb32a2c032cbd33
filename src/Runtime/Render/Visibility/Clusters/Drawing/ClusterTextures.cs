namespace SrpEngine.Cluster;

/// <summary>The texture arrays of a map. Copying the textures takes long, so they stay when its batches change.</summary>
internal sealed class ClusterTextures(ClusterData data)
{
    public readonly Texture2DArray?[] Atlases = [.. data.clusterTextureAtlas.Select(static atlas => CreateArray(atlas.subTextures, atlas.wrapMode, atlas.filterMode))];

    /// <summary>The array and the slice of each lightmap. Those that differ in size or format can't share an array.</summary>
    public readonly (Texture2DArray? Array, int Slice)[] Lightmaps = PlaceLightmaps(data.lightmapAtlas);

    public void Destroy()
    {
        Array.ForEach(Atlases, EngineObject.DestroyNow);
        Array.ForEach(Lightmaps, static lightmap => EngineObject.DestroyNow(lightmap.Array));
    }

    private static (Texture2DArray?, int)[] PlaceLightmaps(List<Texture2D?> lightmaps)
    {
        var places = new (Texture2DArray?, int)[lightmaps.Count];
        foreach (var alike in Enumerable.Range(0, lightmaps.Count).GroupBy(index => LayoutOf(lightmaps[index])))
        {
            var array = CreateArray([.. alike.Select(index => lightmaps[index])], TextureWrapMode.Clamp, FilterMode.Bilinear);
            foreach (var (slice, index) in alike.Index())
                places[index] = (array, slice);
        }
        return places;
    }

    private static (int, int, int, TextureFormat, bool) LayoutOf(Texture2D? texture) =>
        texture == null ? default : (texture.Width, texture.Height, texture.MipCount, texture.Format, texture.IsLinear);

    private static Texture2DArray? CreateArray(List<Texture2D?> slices, TextureWrapMode wrapMode, FilterMode filterMode)
    {
        var array = Texture2DArray.From(slices);
        if (array != null)
            (array.WrapMode, array.FilterMode) = (wrapMode, filterMode);
        return array;
    }
}
