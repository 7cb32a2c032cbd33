namespace SrpEngine.Cluster;

/// <summary>Checks every count and index by which kernels and shaders address their buffers.</summary>
internal static class ClusterDataCheck
{
    /// <exception cref="InvalidDataException">The data contradicts itself.</exception>
    public static void Run(ClusterData data)
    {
        if ((long)data.verticesCount * ClusterCore.WordsPerVertex > data.vertices.Length)
            throw new InvalidDataException($"{data.vertices.Length} words can't hold {data.verticesCount} vertices");
        if (data.clusterDataCSList.Count is 0 or > ClusterCore.MaxClusterCount)
            throw new InvalidDataException($"it has {data.clusterDataCSList.Count} clusters; there must be 1 to {ClusterCore.MaxClusterCount}");
        var kernelOffsets = data.clusterPerObjectDataCSList.Select(item => (item.vertexBufferOffset, item.indicesBufferOffset, item.clusterBufferOffset));
        if (!kernelOffsets.SequenceEqual(data.clusterPerObjectDataVSList.Select(item => (item.vertexBufferOffset, item.indicesBufferOffset, item.clusterBufferOffset))))
            throw new InvalidDataException("its two object lists disagree");

        var batches = CheckBatches(data);
        var takenSlots = new HashSet<(int Batch, int Slot)>();
        for (var index = 0; index < data.clusterDataCSList.Count; index++)
        {
            var cluster = data.clusterDataCSList[index];
            if (!batches.TryGetValue(cluster.batchIndex, out var batch) || (uint)cluster.batchSlot >= (uint)batch.batchClusterCount
                || !takenSlots.Add((cluster.batchIndex, cluster.batchSlot)))
                throw new InvalidDataException($"cluster {index} has no slot of its own in a batch");
            CheckGeometry(data, index, cluster.objectIndex);
        }
    }

    /// <returns>The batches by their indices.</returns>
    private static Dictionary<int, ClusterBatchItemData> CheckBatches(ClusterData data)
    {
        var batches = new Dictionary<int, ClusterBatchItemData>();
        var offset = 0L;
        foreach (var batch in data.clusterBatchList)
        {
            if ((uint)batch.batchIndex >= (uint)data.clusterBatchList.Count || !batches.TryAdd(batch.batchIndex, batch))
                throw new InvalidDataException($"the batch index {batch.batchIndex} is out of range or used twice");
            if (batch.bufferOffset != offset || batch.batchClusterCount < 0)
                throw new InvalidDataException($"batch {batch.batchIndex} doesn't start where the one before it ends");
            if (batch.materialStateList.Count < batch.materialStateNames.Count || batch.texturePositions.Length < batch.textureNames.Length
                || batch.texturePositions.Any(position => !(position.X >= 0f && position.X < data.clusterTextureAtlas.Count)))
                throw new InvalidDataException($"batch {batch.batchIndex} lacks a render state or a texture atlas");
            offset += batch.batchClusterCount;
        }
        return offset == data.clusterDataCSList.Count
            ? batches
            : throw new InvalidDataException($"its batches count {offset} clusters, but it has {data.clusterDataCSList.Count}");
    }

    private static void CheckGeometry(ClusterData data, int clusterIndex, int objectIndex)
    {
        if ((uint)objectIndex >= (uint)data.clusterPerObjectDataCSList.Count)
            throw new InvalidDataException($"cluster {clusterIndex} belongs to no object");
        var owner = data.clusterPerObjectDataCSList[objectIndex];
        var first = owner.indicesBufferOffset + ((long)clusterIndex - owner.clusterBufferOffset) * ClusterCore.ClusterIndicesCount;
        if (first < 0 || first + ClusterCore.ClusterIndicesCount > data.indices.Length)
            throw new InvalidDataException($"the indices of cluster {clusterIndex} lie outside the mesh blob");
        var vertexCount = owner.vertexBufferOffset < 0 ? 0 : (data.vertices.Length - owner.vertexBufferOffset) / ClusterCore.WordsPerVertex;
        if (vertexCount <= 0 || data.indices.AsSpan((int)first, ClusterCore.ClusterIndicesCount).ContainsAnyExceptInRange(0, vertexCount - 1))
            throw new InvalidDataException($"a vertex of cluster {clusterIndex} lies outside the mesh blob");
    }
}
