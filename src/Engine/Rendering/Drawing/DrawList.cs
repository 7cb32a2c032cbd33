using System.Numerics;

namespace Engine;

/// <summary>Filters, sorts and draws the visible renderers; objects that share mesh, material and state go out as one draw.</summary>
internal sealed class DrawList
{
    private readonly RadixSort sort = new();
    private MaterialChoice[] choices = new MaterialChoice[64];
    private DrawItem[] items = new DrawItem[1024];
    private ulong[] keys = new ulong[1024];
    private long[] orders = new long[1024];
    private int[] places = new int[1024];
    private int count;
    private long listNumber;
    private bool drawsShadowsOnly;
    private bool hasProbes;

    /// <param name="results">What is visible.</param>
    /// <param name="settings">The passes and their order.</param>
    /// <param name="filter">Which renderers take part.</param>
    /// <param name="depth">Replaces the depth state of all passes.</param>
    /// <param name="shadowsOnly">Draws those that only cast shadows too.</param>
    public void Draw(CullingResults results, in DrawSettings settings, in DrawFilter filter, DepthOverride? depth, bool shadowsOnly = false)
    {
        if (settings.TagCount == 0)
            return;
        if ((settings.ObjectData & ObjectData.LightIndices) != 0)
            results.ListLights();
        var mirrors = (settings.ObjectData & ObjectData.ReflectionProbes) != 0;
        hasProbes = mirrors && results.ChooseProbes();
        if (mirrors)
            SceneEnvironment.SwitchReflections(hasProbes);
        drawsShadowsOnly = shadowsOnly;
        Collect(results, settings, filter);
        Sort(settings.Sorting);
        Submit(depth, isLitByAll: (settings.ObjectData & ObjectData.LightIndices) != 0);
        // Nothing here may keep destroyed things alive.
        items.AsSpan(0, count).Clear();
        count = 0;
    }

    private void Collect(CullingResults results, in DrawSettings settings, in DrawFilter filter)
    {
        listNumber++;
        count = 0;
        var slots = results.Slots;
        var (forward, origin) = (settings.Forward, settings.Origin);
        for (var i = 0; i < slots.Length; i++)
        {
            var slot = slots[i];
            if ((RendererTable.RenderingLayers[slot] & filter.RenderingLayerMask) == 0
                || (RendererTable.LayerBits[slot] & filter.LayerMask) == 0
                || (RendererTable.Shadows[slot] == ShadowCasting.ShadowsOnly && !drawsShadowsOnly)
                || results.IsStale(i))
                continue;
            var away = RendererTable.SortPoints[slot] - origin;
            var distance = settings.IsOrthographic ? Vector3.Dot(away, forward) : away.LengthSquared();
            var block = RendererTable.Blocks[slot];
            foreach (ref readonly var part in RendererTable.Parts(slot).AsSpan())
            {
                ref var choice = ref Choose(part.Material, settings, filter);
                if (choice.State is null)
                    continue;
                for (var pass = 0; pass < choice.PassCount; pass++)
                    Add(slot, part, choice, pass, block, distance, settings.Sorting);
            }
        }
    }

    private void Add(int slot, in DrawPart part, in MaterialChoice choice, int pass, PropertySheet? block, float distance, SortFlags sorting)
    {
        if (count == items.Length)
            Grow();
        ref var item = ref items[count];
        item.Slot = slot;
        item.Part = part;
        item.Material = choice.State!;
        item.Pass = choice.Passes[pass];
        item.Block = block;
        orders[count] = RendererTable.Orders[slot];
        keys[count] = SortKey(slot, part, choice.Queue, pass, distance, sorting);
        places[count] = count;
        count++;
    }

    /// <summary>
    /// Queue, then either far things first, those of one canvas in its own order, or the same state together, near things first.
    /// Ids that don't fit are cut: that only splits a draw in two.
    /// </summary>
    private static ulong SortKey(int slot, in DrawPart part, int queue, int pass, float distance, SortFlags sorting)
    {
        var key = (sorting & SortFlags.RenderQueue) != 0 ? (ulong)queue << 51 : 0;
        // Positive floats sort like their bits.
        var depth = BitConverter.SingleToUInt32Bits(MathF.Max(distance, 0f));
        if ((sorting & SortFlags.BackToFront) != 0)
            return key | (ulong)(~depth & 0x7fffffff) << 20 | (uint)RendererTable.Sequences[slot] & 0xfffff;
        if ((sorting & SortFlags.OptimizeStateChanges) != 0)
            key |= (ulong)(part.Material.SortId & 0xffff) << 35 | (ulong)(uint)(part.Mesh.SortId + part.SubMesh & 0x3fff) << 21 | (ulong)(pass & 7) << 18;
        if ((sorting & SortFlags.QuantizedFrontToBack) != 0)
            key |= depth >> 14;
        return key;
    }

    private ref MaterialChoice Choose(Material material, in DrawSettings settings, in DrawFilter filter)
    {
        var id = material.SortId;
        if (id >= choices.Length)
            Array.Resize(ref choices, Math.Max(choices.Length * 2, id + 1));
        ref var choice = ref choices[id];
        if (choice.List == listNumber)
            return ref choice;
        choice.List = listNumber;
        choice.State = null;
        choice.Queue = Math.Clamp(material.RenderQueue, 0, DrawFilter.LastQueue);
        if (material == null || choice.Queue < filter.MinQueue || choice.Queue > filter.MaxQueue)
            return ref choice;
        FindPasses(ref choice, material.Shader, settings.Tags);
        if (choice.PassCount == 0)
            return ref choice;
        choice.State = material.State;
        if (settings.OverrideMaterial is { } other && other != null)
        {
            choice.State = other.State;
            choice.Passes[0] = other.Shader.Passes[Math.Clamp(settings.OverridePass, 0, other.Shader.PassCount - 1)];
            choice.PassCount = 1;
        }
        return ref choice;
    }

    private static void FindPasses(ref MaterialChoice choice, Shader shader, ReadOnlySpan<int> tags)
    {
        var passes = shader.Passes;
        if (choice.Passes is null || choice.Passes.Length < passes.Length)
            choice.Passes = new ShaderPass[Math.Max(passes.Length, 4)];
        choice.PassCount = 0;
        foreach (var tag in tags)
        {
            foreach (var pass in passes)
            {
                if (pass.Tag == tag && choice.PassCount < choice.Passes.Length)
                    choice.Passes[choice.PassCount++] = pass;
            }
        }
    }

    private void Sort(SortFlags sorting)
    {
        sort.Sort(ref keys, ref places, count);
        if ((sorting & SortFlags.SortingLayer) == 0 || !HasDifferentOrders())
            return;
        // Sorting by the weightier key second keeps the order of the first among equals.
        for (var i = 0; i < count; i++)
            keys[i] = (ulong)orders[places[i]] ^ 1UL << 63;
        sort.Sort(ref keys, ref places, count);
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

    private void Submit(DepthOverride? depth, bool isLitByAll)
    {
        if (count == 0)
            return;
        var records = InstanceBuffer.Append(count, out var firstRecord);
        for (var i = 0; i < count; i++)
        {
            ref readonly var item = ref items[places[i]];
            records[i] = RendererTable.Records[item.Slot];
            // Lists of lights may be left from another camera.
            if (!isLitByAll)
                records[i].LightCount = 0;
            if (item.Block is not null)
                PerObjectProperties.Apply(item.Block, ref records[i]);
        }
        var isViewMirrored = RenderStates.InvertCulling;
        for (var first = 0; first < count;)
        {
            ref readonly var item = ref items[places[first]];
            var next = first + 1;
            while (next < count && IsAlike(item, items[places[next]]))
                next++;
            SceneEnvironment.UseLightmap(RendererTable.Lightmaps[item.Slot]);
            if (hasProbes)
                SceneEnvironment.UseReflection(RendererTable.Probes[item.Slot]);
            RenderStates.InvertCulling = isViewMirrored != RendererTable.AreMirrored[item.Slot];
            DrawCalls.Draw(item.Part.Mesh, item.Part.SubMesh, item.Material, item.Pass, item.Block, firstRecord + first, next - first, depth, ThrowsFromBothSides(item));
            first = next;
        }
        RenderStates.InvertCulling = isViewMirrored;
        SceneEnvironment.UseReflection(null);
    }

    private bool ThrowsFromBothSides(in DrawItem item) => drawsShadowsOnly && RendererTable.Shadows[item.Slot] == ShadowCasting.TwoSided;

    private bool IsAlike(in DrawItem a, in DrawItem b) =>
        ReferenceEquals(a.Part.Mesh, b.Part.Mesh) && a.Part.SubMesh == b.Part.SubMesh
        && ReferenceEquals(a.Material, b.Material) && ReferenceEquals(a.Pass, b.Pass)
        && a.Block is null && b.Block is null
        && ThrowsFromBothSides(a) == ThrowsFromBothSides(b)
        && RendererTable.Lightmaps[a.Slot] == RendererTable.Lightmaps[b.Slot]
        && RendererTable.AreMirrored[a.Slot] == RendererTable.AreMirrored[b.Slot]
        && (!hasProbes || ReferenceEquals(RendererTable.Probes[a.Slot], RendererTable.Probes[b.Slot]));

    private void Grow()
    {
        var size = items.Length * 2;
        Array.Resize(ref items, size);
        Array.Resize(ref keys, size);
        Array.Resize(ref orders, size);
        Array.Resize(ref places, size);
    }
}
