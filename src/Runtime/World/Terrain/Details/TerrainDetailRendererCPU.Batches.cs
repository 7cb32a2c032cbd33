using System.Numerics;
using System.Runtime.InteropServices;

namespace SrpEngine.Terrain;

// Turns culling results into batches, each of one mesh LOD and one shader LOD.
public sealed partial class TerrainDetailRendererCPU : ITerrainDetailObserver
{
    private const int batchMaxInstanceCount = 511;
    private const int BatchesPerWorker = 8;

    /// <summary>The visible instances by mesh LOD × 3 + shader LOD.</summary>
    private readonly List<int>[] lodGroups = [.. Enumerable.Range(0, LodLevels * LodLevels).Select(static _ => new List<int>())];

    /// <summary>Grows on demand; the first <see cref="drawBatchCount"/> are in use.</summary>
    private readonly List<BatchItem> batchItems = [];

    internal int drawBatchCount { get; private set; }

    public int OnCullingInvoke(ReadOnlySpan<Vector3> visibleLists, int offset, int length)
    {
        var cost = UpdateLodGroup(visibleLists, offset, length, out var isDrity);
        return isDrity ? cost + UpdateDrawBatchs() : cost;
    }

    private int UpdateLodGroup(ReadOnlySpan<Vector3> visibleLists, int offset, int length, out bool isDrity)
    {
        isDrity = false;
        if (length <= 0 || offset < 0 || visibleLists.Length - offset < length)
        {
            Log.Error($"[TerrainDetailRendererCPU] cull error! {visibleLists.Length} {offset} {length}");
            return 0;
        }
        var results = visibleLists.Slice(offset, length);
        // Those that come or go have all tested anew. What is drawn stays until then.
        if (results[0].X < 0f)
            return 0;
        foreach (var group in lodGroups)
            group.Clear();
        var hasChanged = false;
        for (var i = 0; i < results.Length; i++)
        {
            ref readonly var result = ref results[i];
            hasChanged |= result.Z == 1f;
            if (result.X > 0f)
                lodGroups[float.ConvertToIntegerNative<int>(result.Y)].Add(i);
        }
        isDrity = hasChanged;
        return length;
    }

    private int UpdateDrawBatchs()
    {
        var cost = 0;
        drawBatchCount = 0;
        for (var lod = 0; lod < lodGroups.Length; lod++)
        {
            var group = lodGroups[lod];
            cost += group.Count == 0 ? 1 : 2 * group.Count;
            for (var first = 0; first < group.Count; first += batchMaxInstanceCount)
            {
                if (drawBatchCount == batchItems.Count)
                    batchItems.Add(new BatchItem());
                var batch = batchItems[drawBatchCount++];
                (batch.meshLod, batch.shaderLod) = Math.DivRem(lod, LodLevels);
                (batch.indexList, batch.first, batch.count) = (group, first, Math.Min(batchMaxInstanceCount, group.Count - first));
            }
        }
        Jobs.Run(new FillJob(batchItems, objToWorldMatrixs), drawBatchCount, BatchesPerWorker);
        return cost;
    }

    /// <summary>Copies the matrices of each batch's instances.</summary>
    private readonly struct FillJob(List<BatchItem> batches, Matrix4[] matrices) : IParallelJob
    {
        public void Execute(int index)
        {
            var batch = batches[index];
            var instances = CollectionsMarshal.AsSpan(batch.indexList).Slice(batch.first, batch.count);
            for (var i = 0; i < instances.Length; i++)
                batch.matrices[i] = matrices[instances[i]];
            batch.offset = default;
        }
    }

    /// <summary>One instanced draw: a range of a LOD group.</summary>
    private sealed class BatchItem
    {
        public readonly Matrix4[] matrices = new Matrix4[batchMaxInstanceCount];
        public int meshLod;
        public int shaderLod;
        public List<int>? indexList;
        public int first;
        public int count;

        /// <summary>What has been added to the matrices' positions.</summary>
        public Vector3 offset;

        /// <summary>The matrices, moved as far as the terrain has.</summary>
        public ReadOnlySpan<Matrix4> MatricesAt(Vector3 terrainOffset)
        {
            var used = matrices.AsSpan(0, count);
            var step = terrainOffset - offset;
            if (step.Equals(default))
                return used;
            offset = terrainOffset;
            foreach (ref var matrix in used)
                (matrix.M03, matrix.M13, matrix.M23) = (matrix.M03 + step.X, matrix.M13 + step.Y, matrix.M23 + step.Z);
            return used;
        }
    }
}
