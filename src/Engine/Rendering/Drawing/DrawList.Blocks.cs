using System.Numerics;

namespace Engine;

// Batching of objects that have property blocks.
internal sealed partial class DrawList
{
    /// <summary>A shorter run isn't worth the hitch of compiling a variant with per-instance properties.</summary>
    private const int MinInstancedRun = 8;

    private static readonly int InstancedValuesId = Shader.Id(InstancedLayout.BlockName);

    private readonly PropertySheet instancedValues = new();

    /// <summary>
    /// Replaces the 18 depth bits of an opaque sort key, so that objects with blocks follow those without instead of splitting their
    /// run: a flag, 9 bits that blocks which can batch share, and the 8 highest bits of the depth.
    /// </summary>
    private static ulong GroupedByBlock(ulong key, in DrawItem item)
    {
        const ulong depthMask = (1 << 18) - 1;
        const ulong fibonacciHash = 0x9e3779b97f4a7c15;
        var group = (item.Layout.IsEmpty ? (ulong)item.Block!.Version : item.Layout.Bits) * fibonacciHash >> 55;
        return key & ~depthMask | 1 << 17 | group << 8 | (key & depthMask) >> 9;
    }

    private static bool BlocksCanBatch(in DrawItem a, in DrawItem b) => HaveEqualBlocks(a, b) || (!a.Layout.IsEmpty && a.Layout == b.Layout);

    private static bool HaveEqualBlocks(in DrawItem a, in DrawItem b) => a.Block?.Version == b.Block?.Version;

    /// <summary>Draws items that differ at most in the values of their blocks, in one call if the pass allows it.</summary>
    private void DrawRun(ReadOnlySpan<int> run, int firstInstance, DepthOverride? depth)
    {
        ref readonly var head = ref items[run[0]];
        if (head.Block is null)
        {
            DrawInstances(head, null, default, firstInstance, run.Length, depth);
            return;
        }

        if (run.Length >= MinInstancedRun && CountEqualBlocks(run) < run.Length && head.Pass.Supports(head.Layout))
        {
            GatherValues(run, head.Layout.Count);
            DrawInstances(head, instancedValues, head.Layout, firstInstance, run.Length, depth);
            return;
        }

        for (var done = 0; done < run.Length;)
        {
            var length = CountEqualBlocks(run[done..]);
            DrawInstances(head, items[run[done]].Block, default, firstInstance + done, length, depth);
            done += length;
        }
    }

    private void DrawInstances(in DrawItem item, PropertySheet? block, InstancedLayout layout, int firstInstance, int instanceCount, DepthOverride? depth) =>
        DrawCalls.Draw(item.Draw.Mesh, item.Draw.SubMesh, item.Material, item.Pass, block, firstInstance, instanceCount, depth, CastsTwoSidedShadows(item), layout);

    private int CountEqualBlocks(ReadOnlySpan<int> run)
    {
        var length = 1;
        while (length < run.Length && HaveEqualBlocks(items[run[0]], items[run[length]]))
            length++;
        return length;
    }

    private void GatherValues(ReadOnlySpan<int> run, int valuesPerInstance)
    {
        instancedValues.Clear();
        var vectors = instancedValues.WriteArray<Vector4>(InstancedValuesId, PropertyKind.Vectors, run.Length * valuesPerInstance);
        for (var i = 0; i < run.Length; i++)
        {
            var block = items[run[i]].Block!;
            for (var value = 0; value < valuesPerInstance; value++)
                vectors[i * valuesPerInstance + value] = block.At(value).AsVector;
        }
    }
}
