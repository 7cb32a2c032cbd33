namespace SrpEngine.Cluster;

/// <summary>Everything on the GPU that draws one <see cref="ClusterData"/>.</summary>
internal sealed class ClusterContext(ClusterRooms rooms, ClusterData clusterData, ClusterTextures textures)
{
    public readonly ClusterRooms rooms = rooms;
    public readonly ClusterData clusterData = clusterData;

    /// <summary>The mesh of every draw. Its vertices hold nothing: shaders fetch theirs by vertex and instance index.</summary>
    public readonly Mesh clusterMesh = CreateMesh();
    public readonly ClusterMaterialBinder materialBinder = new(clusterData, textures);
    public readonly ClusterBuffers buffers = new(clusterData);

    public int ClusterCount => clusterData.clusterDataCSList.Count;

    public int BatchCount => clusterData.clusterBatchList.Count;

    public void Release()
    {
        EngineObject.DestroyNow(clusterMesh);
        materialBinder.Destroy();
        buffers.ClearCpBuffers();
    }

    private static Mesh CreateMesh()
    {
        var mesh = new Mesh
        {
            Name = "Cluster",
            Vertices = new System.Numerics.Vector3[ClusterCore.ClusterIndicesCount],
            Triangles = [.. Enumerable.Range(0, ClusterCore.ClusterIndicesCount)],
        };
        mesh.Upload(keepReadable: false);
        return mesh;
    }
}
