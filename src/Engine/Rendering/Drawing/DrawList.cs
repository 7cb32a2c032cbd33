using System.Numerics;

namespace Engine;

/// <summary>Filters, sorts and draws the visible renderers; objects that share mesh, material and state are batched into one instanced draw.</summary>
internal sealed partial class DrawList
{
    /// <summary>
    /// A depth pre-pass is worth its vertices only for larger triangles. This counts the pixels of a square around the object, of which it
    /// fills a part.
    /// </summary>
    private const float PixelsPerDenseTriangle = 8f;

    private readonly RadixSort sort = new();
    private readonly ObjectBindings bindings = new();
    private MaterialPasses[] materialCache = new MaterialPasses[64];
    private DrawItem[] items = new DrawItem[1024];
    private ulong[] keys = new ulong[1024];
    private long[] orders = new long[1024];
    private int[] sortedIndices = new int[1024];
    private int count;
    private long listNumber;
    private bool drawsShadowsOnly;

    /// <param name="results">What is visible.</param>
    /// <param name="settings">The passes and their order.</param>
    /// <param name="filter">Which renderers take part.</param>
    /// <param name="depth">Replaces the depth state of all passes.</param>
    /// <param name="shadowsOnly">Set in shadow passes, which also draw shadows-only renderers.</param>
    public void Draw(CullingResults results, in DrawSettings settings, in DrawFilter filter, DepthOverride? depth, bool shadowsOnly = false)
    {
        if (settings.TagCount == 0)
            return;
        bindings.Begin(results, settings.ObjectData);
        drawsShadowsOnly = shadowsOnly;
        Collect(results, settings, filter, followsPrePass: depth is { Pass: >= 0 });
        Sort(settings.Sorting);
        Submit(depth, usesLightIndices: (settings.ObjectData & ObjectData.LightIndices) != 0);
        // Drop the references, so that destroyed assets can be collected.
        items.AsSpan(0, count).Clear();
        count = 0;
    }

    private void Collect(CullingResults results, in DrawSettings settings, in DrawFilter filter, bool followsPrePass)
    {
        listNumber++;
        count = 0;
        var slots = results.Slots;
        var layerBits = results.LayerBits;
        var (forward, origin) = (settings.Forward, settings.Origin);
        for (var i = 0; i < slots.Length; i++)
        {
            var slot = slots[i];
            ref readonly var row = ref RendererTable.Rows[slot];
            if ((row.RenderingLayers & filter.RenderingLayerMask) == 0
                || (layerBits[slot] & filter.LayerMask) == 0
                || (row.Shadows == ShadowCasting.ShadowsOnly && !drawsShadowsOnly)
                || results.IsStale(i))
                continue;
            var offset = row.SortPoint - origin;
            var distance = settings.IsOrthographic ? Vector3.Dot(offset, forward) : offset.LengthSquared();
            var block = row.Block;
            var isDense = (settings.IsDepthPrePass || followsPrePass) && IsDense(slot, distance, settings);
            foreach (ref readonly var draw in row.Draws.AsSpan())
            {
                ref var entry = ref GetMaterialPasses(draw.Material, settings, filter);
                var skipsPrePass = isDense && entry.Queue < Material.FirstCutoutQueue;
                if (entry.State is null || (skipsPrePass && settings.IsDepthPrePass))
                    continue;
                for (var pass = 0; pass < entry.PassCount; pass++)
                    Add(slot, draw, entry, pass, block, distance, settings.Sorting, skipsPrePass);
            }
        }
    }

    /// <summary>Whether an object covers so few pixels for its triangles that a depth pre-pass costs more than it saves.</summary>
    private static bool IsDense(int slot, float squaredDistance, in DrawSettings settings)
    {
        if (settings.IsOrthographic)
            return false;
        var radius = new Vector3(RendererTable.ExtentX[slot], RendererTable.ExtentY[slot], RendererTable.ExtentZ[slot]).LengthSquared();
        var pixels = radius * settings.PixelsPerRadian * settings.PixelsPerRadian / MathF.Max(squaredDistance, 0.0001f);
        var triangles = 0;
        foreach (ref readonly var draw in RendererTable.Rows[slot].Draws.AsSpan())
        {
            if (draw.Mesh != null && (uint)draw.SubMesh < (uint)draw.Mesh.SubMeshCount)
                triangles += draw.Mesh.GetSubMesh(draw.SubMesh).IndexCount / 3;
        }
        return pixels < triangles * PixelsPerDenseTriangle;
    }

    private void Add(int slot, in SubMeshDraw draw, in MaterialPasses entry, int pass, PropertySheet? block, float distance, SortFlags sorting, bool lacksDepth)
    {
        if (count == items.Length)
            Grow();
        ref var item = ref items[count];
        item.Slot = slot;
        item.Draw = draw;
        item.Material = entry.State!;
        item.Pass = entry.Passes[pass];
        item.Block = block;
        item.LacksDepth = lacksDepth;
        item.Layout = block is null ? default : InstancedLayout.Of(block);
        orders[count] = RendererTable.Rows[slot].Order;
        keys[count] = SortKey(slot, draw, entry.Queue, pass, distance, sorting);
        if (block is not null && (sorting & (SortFlags.OptimizeStateChanges | SortFlags.BackToFront)) == SortFlags.OptimizeStateChanges)
            keys[count] = GroupedByBlock(keys[count], item);
        sortedIndices[count] = count;
        count++;
    }

    /// <summary>
    /// Sorts by queue, then either back to front (canvas order breaks ties) or by state and front to back.
    /// Ids that don't fit their bits are truncated, which at worst splits a batch.
    /// </summary>
    private static ulong SortKey(int slot, in SubMeshDraw draw, int queue, int pass, float distance, SortFlags sorting)
    {
        var key = (sorting & SortFlags.RenderQueue) != 0 ? (ulong)queue << 51 : 0;
        // Positive floats sort like their bits.
        var depth = BitConverter.SingleToUInt32Bits(MathF.Max(distance, 0f));
        if ((sorting & SortFlags.BackToFront) != 0)
            return key | (ulong)(~depth & 0x7fffffff) << 20 | (uint)RendererTable.Rows[slot].Sequence & 0xfffff;
        if ((sorting & SortFlags.OptimizeStateChanges) != 0)
            key |= (ulong)(draw.Material.SortId & 0xffff) << 35 | (ulong)(uint)(draw.Mesh.SortId + draw.SubMesh & 0x3fff) << 21 | (ulong)(pass & 7) << 18;
        if ((sorting & SortFlags.QuantizedFrontToBack) != 0)
            key |= depth >> 14;
        return key;
    }

    private ref MaterialPasses GetMaterialPasses(Material material, in DrawSettings settings, in DrawFilter filter)
    {
        var id = material.SortId;
        if (id >= materialCache.Length)
            Array.Resize(ref materialCache, Math.Max(materialCache.Length * 2, id + 1));
        ref var entry = ref materialCache[id];
        if (entry.List == listNumber)
            return ref entry;
        entry.List = listNumber;
        entry.State = null;
        entry.Queue = Math.Clamp(material.RenderQueue, 0, DrawFilter.LastQueue);
        if (material == null || entry.Queue < filter.MinQueue || entry.Queue > filter.MaxQueue)
            return ref entry;
        FindPasses(ref entry, PassesOf(material, settings), settings.Tags);
        if (entry.PassCount == 0)
            return ref entry;
        entry.State = material.State;
        if (settings.OverrideMaterial is { } other && other != null)
        {
            entry.State = other.State;
            entry.Passes[0] = other.Shader.Passes[Math.Clamp(settings.OverridePass, 0, other.Shader.PassCount - 1)];
            entry.PassCount = 1;
        }
        return ref entry;
    }

    private static ShaderPass[] PassesOf(Material material, in DrawSettings settings)
    {
        var replacement = settings.ReplacementShader;
        if (replacement == null)
            return material.Shader.Passes;
        if (string.IsNullOrEmpty(settings.ReplacementTag))
            return replacement.Passes;
        return material.GetTag(settings.ReplacementTag) is { } value ? replacement.PassesWithTag(settings.ReplacementTag, value) : [];
    }

    private static void FindPasses(ref MaterialPasses entry, ShaderPass[] passes, ReadOnlySpan<int> tags)
    {
        if (entry.Passes is null || entry.Passes.Length < passes.Length)
            entry.Passes = new ShaderPass[Math.Max(passes.Length, 4)];
        entry.PassCount = 0;
        foreach (var tag in tags)
        {
            foreach (var pass in passes)
            {
                if (pass.Tag == tag && entry.PassCount < entry.Passes.Length)
                    entry.Passes[entry.PassCount++] = pass;
            }
        }
    }

    private void Sort(SortFlags sorting)
    {
        sort.Sort(ref keys, ref sortedIndices, count);
        if ((sorting & SortFlags.SortingLayer) == 0 || !HasDifferentOrders())
            return;
        // The radix sort is stable, so sorting by the more significant key second keeps the first order among equals.
        for (var i = 0; i < count; i++)
            keys[i] = (ulong)orders[sortedIndices[i]] ^ 1UL << 63;
        sort.Sort(ref keys, ref sortedIndices, count);
    }

    private bool HasDifferentOrders()
    {
        for (var i = 1; i < count; i++)
        {
            if (orders[i] != orders[0])
                return true;
        }
        return false;
    }

    private void Submit(DepthOverride? depth, bool usesLightIndices)
    {
        if (count == 0)
            return;
        var instances = InstanceBuffer.Append(count, out var firstInstance);
        for (var i = 0; i < count; i++)
        {
            ref readonly var item = ref items[sortedIndices[i]];
            instances[i] = RendererTable.Instances[item.Slot];
            // The light indices may be left over from another camera.
            if (!usesLightIndices)
                instances[i].LightCount = 0;
            if (item.Block is not null)
                PerObjectProperties.Apply(item.Block, ref instances[i]);
        }
        var isViewMirrored = RenderStates.InvertCulling;
        for (var first = 0; first < count;)
        {
            ref readonly var item = ref items[sortedIndices[first]];
            var next = first + 1;
            while (next < count && CanBatch(item, items[sortedIndices[next]]))
                next++;
            bindings.Bind(item.Slot, HasLights(first, next, usesLightIndices), item.Block);
            RenderStates.InvertCulling = isViewMirrored != RendererTable.Rows[item.Slot].IsMirrored;
            DrawRun(sortedIndices.AsSpan(first, next - first), firstInstance + first, item.LacksDepth ? depth?.WithoutPrePass : depth);
            first = next;
        }
        RenderStates.InvertCulling = isViewMirrored;
        bindings.End();
    }

    // Reads the table, since reading mapped GPU memory back is slow. A property block may bring lights of its own.
    private bool HasLights(int first, int end, bool usesLightIndices)
    {
        for (var i = first; i < end; i++)
        {
            ref readonly var item = ref items[sortedIndices[i]];
            if (usesLightIndices && RendererTable.Instances[item.Slot].LightCount > 0)
                return true;
            if (item.Block is not null && item.Block.IndexOf(PerObjectProperties.LightData) >= 0)
                return true;
        }
        return false;
    }

    private bool CastsTwoSidedShadows(in DrawItem item) => drawsShadowsOnly && RendererTable.Rows[item.Slot].Shadows == ShadowCasting.TwoSided;

    private bool CanBatch(in DrawItem a, in DrawItem b) =>
        ReferenceEquals(a.Draw.Mesh, b.Draw.Mesh) && a.Draw.SubMesh == b.Draw.SubMesh
        && ReferenceEquals(a.Material, b.Material) && ReferenceEquals(a.Pass, b.Pass)
        && BlocksCanBatch(a, b)
        && a.LacksDepth == b.LacksDepth
        && CastsTwoSidedShadows(a) == CastsTwoSidedShadows(b)
        && bindings.AreEqual(a.Slot, b.Slot);

    private void Grow()
    {
        var size = items.Length * 2;
        Array.Resize(ref items, size);
        Array.Resize(ref keys, size);
        Array.Resize(ref orders, size);
        Array.Resize(ref sortedIndices, size);
    }
}
