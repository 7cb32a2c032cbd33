using System.Runtime.InteropServices;

namespace SrpEngine.Cluster;

/// <summary>The GPU buffers of the cluster renderer, sized for both the cluster and the triangle path.</summary>
internal sealed class ClusterBuffers
{
    /// <summary>Where the counters hold the numbers of visible clusters and triangles, in bytes.</summary>
    public const int ClusterCounterOffset = 0, TriangleCounterOffset = 4;

    /// <summary>The sizes of TriangleDataCS and TriangleDataVS in cluster.glsl.</summary>
    private const int CulledTriangleStride = 20, DrawnTriangleStride = 16;
    private const int NoCluster = -1;

    public readonly GraphicsBuffer verticesBuffer, indicesBuffer, clusterDataBuffer, batchBuffer;
    public readonly GraphicsBuffer clusterPerObjectDataCSBuffer, clusterPerObjectDataVSBuffer;
    public readonly GraphicsBuffer indirectBufferWithArgs, triangleIndirectBufferWithArgs, dispatchIndirectBufferWithArgs, countersBuffer;

    /// <summary>What has passed culling, in no order.</summary>
    public readonly GraphicsBuffer clusterGPUCulingAppendBuffer, triangleGPUCulingAppendBuffer;

    /// <summary>The same sorted by batch; the first has gaps, which the second has closed.</summary>
    public readonly GraphicsBuffer clustertResultVisibleBuffer, clustertResultVisibleCompactionBuffer, triangleResultVisibleBuffer;

    private readonly List<GraphicsBuffer> all = [];

    public ClusterBuffers(ClusterData data)
    {
        var clusterCount = data.clusterDataCSList.Count;
        var triangleCount = clusterCount * ClusterCore.ClusterTriangleCount;
        verticesBuffer = Upload<uint>(data.vertices);
        indicesBuffer = Upload<int>(data.indices);
        clusterDataBuffer = Upload<ClusterPerClusterDataCS>(CollectionsMarshal.AsSpan(data.clusterDataCSList));
        clusterPerObjectDataCSBuffer = Upload<ClusterPerObjectDataCS>(CollectionsMarshal.AsSpan(data.clusterPerObjectDataCSList));
        clusterPerObjectDataVSBuffer = Upload<ClusterPerObjectDataVS>(CollectionsMarshal.AsSpan(data.clusterPerObjectDataVSList));
        batchBuffer = Upload<ClusterBatchCS>(
            [.. data.clusterBatchList.OrderBy(batch => batch.batchIndex).Select(batch => new ClusterBatchCS(batch.bufferOffset, batch.batchClusterCount))]);

        var drawArguments = data.clusterBatchList.Select(_ => new IndirectDrawArguments { IndexCount = ClusterCore.ClusterIndicesCount }).ToArray();
        indirectBufferWithArgs = Upload<IndirectDrawArguments>(drawArguments);
        triangleIndirectBufferWithArgs = Upload<IndirectDrawArguments>(drawArguments);
        dispatchIndirectBufferWithArgs = Upload<uint>([1, 1, 1]);
        countersBuffer = Upload<uint>([0, 0]);

        clusterGPUCulingAppendBuffer = Own(new GraphicsBuffer(clusterCount, sizeof(int)));
        triangleGPUCulingAppendBuffer = Own(new GraphicsBuffer(triangleCount, CulledTriangleStride));
        clustertResultVisibleBuffer = Upload<int>([.. Enumerable.Repeat(NoCluster, clusterCount)]);
        clustertResultVisibleCompactionBuffer = Own(new GraphicsBuffer(clusterCount, sizeof(int)));
        triangleResultVisibleBuffer = Own(new GraphicsBuffer(triangleCount, DrawnTriangleStride));
    }

    public void ClearCpBuffers() => all.ForEach(EngineObject.DestroyNow);

    private GraphicsBuffer Upload<T>(ReadOnlySpan<T> data) where T : unmanaged => Own(GraphicsBuffer.From(data));

    private GraphicsBuffer Own(GraphicsBuffer buffer)
    {
        all.Add(buffer);
        return buffer;
    }

    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct ClusterBatchCS(int bufferOffset, int clusterCount);
}
