namespace SrpEngine.Cluster;

/// <summary>A scene's static geometry, baked into clusters of 64 triangles.</summary>
public sealed class ClusterData : DataAsset
{
    /// <summary>The mesh blob; see <see cref="ClusterFileStreamReader"/>.</summary>
    public TextAsset? textAsset;
    public List<ClusterTextureAtlas> clusterTextureAtlas = [];

    /// <summary>The lightmaps. Those that differ in size or format need draw calls of their own.</summary>
    public List<Texture2D?> lightmapAtlas = [];
    public List<ClusterPerClusterDataCS> clusterDataCSList = [];
    public List<ClusterBatchItemData> clusterBatchList = [];
    public List<ClusterPerObjectDataCS> clusterPerObjectDataCSList = [];
    public List<ClusterPerObjectDataVS> clusterPerObjectDataVSList = [];

    // Read from the blob.
    internal uint[] vertices = [];
    internal uint verticesCount;
    internal float verticesScale;
    internal float verticesUVScale;
    internal int[] indices = [];

    public bool IsValid() => indices.Length > 0 && vertices.Length > 0 && clusterBatchList.Count > 0 && verticesCount != 0 && verticesScale > 0f;

    /// <summary>Reads the blob and checks it against the lists. Data that would send the GPU out of bounds is logged and stays invalid.</summary>
    public void UnSerialize()
    {
        try
        {
            ClusterFileStreamReader.ReadStaticMeshAsset(textAsset, out indices, out vertices, out verticesCount, out verticesScale, out verticesUVScale);
            if (IsValid())
                ClusterDataCheck.Run(this);
        }
        catch (InvalidDataException e)
        {
            ReleaseNativeArray();
            Log.Error($"The cluster data '{Name}' can't be used: {e.Message}.", this);
        }
        foreach (var atlas in clusterTextureAtlas)
        {
            for (var slot = 0; slot < Math.Min(atlas.subTextures.Count, atlas.defaultTextureNames.Count); slot++)
            {
                if (atlas.subTextures[slot] == null && !string.IsNullOrEmpty(atlas.defaultTextureNames[slot]))
                    atlas.subTextures[slot] = ClusterCore.GetDefaultTexture(atlas.defaultTextureNames[slot]);
            }
        }
    }

    /// <summary>The same geometry in other batches.</summary>
    internal ClusterData With(List<ClusterPerClusterDataCS> clusters, List<ClusterBatchItemData> batches, List<ClusterPerObjectDataVS> objects) => new()
    {
        clusterTextureAtlas = clusterTextureAtlas,
        lightmapAtlas = lightmapAtlas,
        clusterDataCSList = clusters,
        clusterBatchList = batches,
        clusterPerObjectDataCSList = clusterPerObjectDataCSList,
        clusterPerObjectDataVSList = objects,
        vertices = vertices,
        verticesCount = verticesCount,
        verticesScale = verticesScale,
        verticesUVScale = verticesUVScale,
        indices = indices,
    };

    public void ReleaseNativeArray() => (indices, vertices) = ([], []);

    protected override void OnEnable() => UnSerialize();

    protected override void OnDisable() => ReleaseNativeArray();
}
