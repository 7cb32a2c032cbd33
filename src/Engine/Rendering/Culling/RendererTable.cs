using System.Numerics;

namespace Engine;

/// <summary>
/// All running renderers, column by column, so that culling and sorting walk plain arrays. A slot that is used again has a
/// new generation.
/// </summary>
internal static class RendererTable
{
    private static readonly Stack<int> FreeSlots = new();
    private static readonly List<int> Changed = [];

    private static int capacity = 256;
    private static Renderer?[] renderers = new Renderer?[capacity];
    private static bool[] isChanged = new bool[capacity];
    private static DrawPart[][] parts = new DrawPart[capacity][];

    /// <summary>Slots in use lie below this number.</summary>
    public static int Count { get; private set; }

    /// <summary>Centre and half sizes of the bounds.</summary>
    public static float[] CenterX = new float[capacity], CenterY = new float[capacity], CenterZ = new float[capacity];
    public static float[] ExtentX = new float[capacity], ExtentY = new float[capacity], ExtentZ = new float[capacity];

    /// <summary>The bit of the object's layer; 0 for free and hidden slots.</summary>
    public static uint[] LayerBits = new uint[capacity];
    public static uint[] RenderingLayers = new uint[capacity];
    public static int[] Generations = new int[capacity];
    public static ShadowCasting[] Shadows = new ShadowCasting[capacity];

    /// <summary>Sorting layer, then sorting order, as one growing number.</summary>
    public static long[] Orders = new long[capacity];
    public static int[] Sequences = new int[capacity];
    public static Vector3[] SortPoints = new Vector3[capacity];
    public static PropertySheet?[] Blocks = new PropertySheet?[capacity];
    public static int[] Lightmaps = new int[capacity];

    /// <summary>The placement turns the object inside out.</summary>
    public static bool[] AreMirrored = new bool[capacity];

    public static ReflectionProbe?[] Probes = new ReflectionProbe?[capacity];
    public static InstanceData[] Records = new InstanceData[capacity];
    private static long[] lastSeen = new long[capacity];

    public static Renderer? At(int slot) => renderers[slot];

    public static DrawPart[] Parts(int slot) => parts[slot];

    public static long LastSeen(int slot) => lastSeen[slot];

    public static void MarkSeen(int slot) => lastSeen[slot] = Time.FrameCount;

    /// <summary>Whether a renderer throws shadows and has one of these bits.</summary>
    public static bool CastsShadow(int slot, uint renderingLayers) =>
        Shadows[slot] != ShadowCasting.Off && (RenderingLayers[slot] & renderingLayers) != 0;

    public static int Join(Renderer renderer)
    {
        if (!FreeSlots.TryPop(out var slot))
        {
            if (Count == capacity)
                Grow();
            slot = Count++;
        }
        renderers[slot] = renderer;
        parts[slot] = [];
        lastSeen[slot] = -1;
        MarkChanged(slot);
        return slot;
    }

    public static void Leave(int slot)
    {
        renderers[slot] = null;
        parts[slot] = [];
        Blocks[slot] = null;
        Probes[slot] = null;
        LayerBits[slot] = 0;
        Generations[slot]++;
        FreeSlots.Push(slot);
    }

    public static void MarkChanged(int slot)
    {
        if (isChanged[slot])
            return;
        isChanged[slot] = true;
        Changed.Add(slot);
    }

    /// <summary>Brings the table up to date with the scene.</summary>
    public static void Refresh()
    {
        for (var i = 0; i < Changed.Count; i++)
        {
            var slot = Changed[i];
            isChanged[slot] = false;
            renderers[slot]?.WriteTo(new Writer(slot));
        }
        Changed.Clear();
    }

    /// <summary>One row of the table, for its renderer to fill.</summary>
    public readonly struct Writer(int slot)
    {
        public void SetParts(List<DrawPart> list) => parts[slot] = [.. list];

        public void Set(Renderer renderer, in Bounds bounds, in Matrix4 placement)
        {
            (CenterX[slot], CenterY[slot], CenterZ[slot]) = (bounds.Center.X, bounds.Center.Y, bounds.Center.Z);
            (ExtentX[slot], ExtentY[slot], ExtentZ[slot]) = (bounds.Extents.X, bounds.Extents.Y, bounds.Extents.Z);
            LayerBits[slot] = renderer.IsHidden ? 0 : 1u << renderer.GameObject.Layer;
            RenderingLayers[slot] = renderer.RenderingLayerMask;
            Shadows[slot] = renderer.ShadowCasting;
            Orders[slot] = ((long)renderer.SortingLayer << 32) + renderer.SortingOrder;
            Sequences[slot] = renderer.Sequence;
            SortPoints[slot] = renderer.SortPoint(bounds);
            Blocks[slot] = renderer.Block;
            Lightmaps[slot] = renderer.LightmapIndex;
            AreMirrored[slot] = placement.IsMirrored;
            ref var record = ref Records[slot];
            record.SetLocalToWorld(placement);
            record.MainLight = renderer.ReceiveShadows ? 1u : 2u;
            record.LightmapScaleOffset = renderer.LightmapScaleOffset;
        }
    }

    private static void Grow()
    {
        capacity *= 2;
        Resize(ref renderers);
        Resize(ref isChanged);
        Resize(ref parts);
        Resize(ref CenterX);
        Resize(ref CenterY);
        Resize(ref CenterZ);
        Resize(ref ExtentX);
        Resize(ref ExtentY);
        Resize(ref ExtentZ);
        Resize(ref LayerBits);
        Resize(ref RenderingLayers);
        Resize(ref Generations);
        Resize(ref Shadows);
        Resize(ref Orders);
        Resize(ref Sequences);
        Resize(ref SortPoints);
        Resize(ref Blocks);
        Resize(ref Lightmaps);
        Resize(ref AreMirrored);
        Resize(ref Probes);
        Resize(ref Records);
        Resize(ref lastSeen);
    }

    private static void Resize<T>(ref T[] column) => Array.Resize(ref column, capacity);
}
