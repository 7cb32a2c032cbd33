using System.Numerics;

namespace Engine;

/// <summary>
/// All active renderers as a structure of arrays, so that culling and sorting walk plain arrays. A slot that is used again has a
/// new generation.
/// </summary>
internal static class RendererTable
{
    private static readonly Stack<int> FreeSlots = new();
    private static readonly List<int> DirtySlots = [];

    private static int capacity = 256;
    private static Renderer?[] renderers = new Renderer?[capacity];
    private static bool[] isDirty = new bool[capacity];
    private static SubMeshDraw[][] draws = new SubMeshDraw[capacity][];

    /// <summary>Slots in use lie below this number.</summary>
    public static int Count { get; private set; }

    /// <summary>Centre and extents of the bounds.</summary>
    public static float[] CenterX = new float[capacity], CenterY = new float[capacity], CenterZ = new float[capacity];
    public static float[] ExtentX = new float[capacity], ExtentY = new float[capacity], ExtentZ = new float[capacity];

    /// <summary>The bit of the object's layer; 0 for free and hidden slots.</summary>
    public static uint[] LayerBits = new uint[capacity];

    /// <summary>The same for views other than the main one, which see what is hidden from that.</summary>
    public static uint[] OtherViewLayerBits = new uint[capacity];
    public static uint[] RenderingLayers = new uint[capacity];
    public static int[] Generations = new int[capacity];
    public static ShadowCasting[] Shadows = new ShadowCasting[capacity];

    /// <summary>Sorting layer, then sorting order, packed into one sort key.</summary>
    public static long[] Orders = new long[capacity];
    public static int[] Sequences = new int[capacity];
    public static Vector3[] SortPoints = new Vector3[capacity];
    public static PropertySheet?[] Blocks = new PropertySheet?[capacity];
    public static int[] Lightmaps = new int[capacity];
    public static bool[] UsesLightProbes = new bool[capacity];
    public static bool[] UsesReflectionProbes = new bool[capacity];

    /// <summary>The transform has a negative determinant, which flips the winding order.</summary>
    public static bool[] AreMirrored = new bool[capacity];

    public static ReflectionProbe?[] Probes = new ReflectionProbe?[capacity];
    public static InstanceData[] Records = new InstanceData[capacity];
    private static long[] lastVisibleFrames = new long[capacity];

    public static Renderer? At(int slot) => renderers[slot];

    public static SubMeshDraw[] Draws(int slot) => draws[slot];

    public static Vector3 Center(int slot) => new(CenterX[slot], CenterY[slot], CenterZ[slot]);

    public static bool IsLightmapped(int slot) => LightmapTable.Find(Lightmaps[slot]) is not null;

    public static long LastVisibleFrame(int slot) => lastVisibleFrames[slot];

    public static void MarkVisible(int slot) => lastVisibleFrames[slot] = Time.FrameCount;

    /// <summary>Whether a renderer casts shadows and is on one of these rendering layers.</summary>
    public static bool CastsShadow(int slot, uint renderingLayers) =>
        Shadows[slot] != ShadowCasting.Off && (RenderingLayers[slot] & renderingLayers) != 0;

    public static int Add(Renderer? renderer)
    {
        if (!FreeSlots.TryPop(out var slot))
        {
            if (Count == capacity)
                Grow();
            slot = Count++;
        }
        renderers[slot] = renderer;
        draws[slot] = [];
        lastVisibleFrames[slot] = -1;
        MarkDirty(slot);
        return slot;
    }

    public static void Remove(int slot)
    {
        renderers[slot] = null;
        draws[slot] = [];
        Blocks[slot] = null;
        Probes[slot] = null;
        LayerBits[slot] = OtherViewLayerBits[slot] = 0;
        Generations[slot]++;
        FreeSlots.Push(slot);
    }

    public static void MarkDirty(int slot)
    {
        if (isDirty[slot])
            return;
        isDirty[slot] = true;
        DirtySlots.Add(slot);
    }

    /// <summary>Brings the table up to date with the scene.</summary>
    public static void Refresh()
    {
        for (var i = 0; i < DirtySlots.Count; i++)
        {
            var slot = DirtySlots[i];
            isDirty[slot] = false;
            renderers[slot].OrNull()?.WriteTo(new Writer(slot));
        }
        DirtySlots.Clear();
    }

    /// <summary>One row of the table, for its renderer to fill.</summary>
    public readonly struct Writer(int slot)
    {
        public void SetDraws(List<SubMeshDraw> list)
        {
            if (draws[slot].Length != list.Count)
                draws[slot] = new SubMeshDraw[list.Count];
            list.CopyTo(draws[slot]);
        }

        /// <summary>Fills a row that has no renderer, with a renderer's default settings.</summary>
        public void SetUnowned(SubMeshDraw[] ownDraws, in Bounds bounds, in Matrix4 localToWorld, int layer, PropertySheet? block)
        {
            draws[slot] = ownDraws;
            SetBounds(bounds);
            LayerBits[slot] = OtherViewLayerBits[slot] = 1u << layer;
            RenderingLayers[slot] = Renderer.DefaultRenderingLayers;
            Shadows[slot] = ShadowCasting.On;
            Orders[slot] = 0;
            Sequences[slot] = 0;
            SortPoints[slot] = bounds.Center;
            Blocks[slot] = block;
            Lightmaps[slot] = -1;
            UsesLightProbes[slot] = UsesReflectionProbes[slot] = true;
            AreMirrored[slot] = localToWorld.IsMirrored;
            Records[slot] = new InstanceData { MainLight = 1 };
            Records[slot].SetLocalToWorld(localToWorld);
        }

        public void Set(Renderer renderer, in Bounds bounds, in Matrix4 localToWorld)
        {
            SetBounds(bounds);
            var bits = 1u << renderer.CullingLayer;
            LayerBits[slot] = (renderer.HiddenFrom & Views.Main) != 0 ? 0 : bits;
            OtherViewLayerBits[slot] = (renderer.HiddenFrom & Views.Others) != 0 ? 0 : bits;
            RenderingLayers[slot] = renderer.RenderingLayerMask;
            Shadows[slot] = renderer.ShadowCasting;
            Orders[slot] = ((long)renderer.SortingLayer << 32) + renderer.SortingOrder;
            Sequences[slot] = renderer.Sequence;
            SortPoints[slot] = renderer.SortPoint(bounds);
            Blocks[slot] = renderer.Block;
            Lightmaps[slot] = renderer.LightmapIndex;
            UsesLightProbes[slot] = renderer.UseLightProbes;
            UsesReflectionProbes[slot] = renderer.UseReflectionProbes;
            AreMirrored[slot] = localToWorld.IsMirrored;
            ref var record = ref Records[slot];
            record.SetLocalToWorld(localToWorld);
            record.MainLight = renderer.ReceiveShadows ? 1u : 2u;
            record.LightmapScaleOffset = renderer.LightmapScaleOffset;
        }

        private void SetBounds(in Bounds bounds)
        {
            (CenterX[slot], CenterY[slot], CenterZ[slot]) = (bounds.Center.X, bounds.Center.Y, bounds.Center.Z);
            (ExtentX[slot], ExtentY[slot], ExtentZ[slot]) = (bounds.Extents.X, bounds.Extents.Y, bounds.Extents.Z);
        }
    }

    private static void Grow()
    {
        capacity *= 2;
        Resize(ref renderers);
        Resize(ref isDirty);
        Resize(ref draws);
        Resize(ref CenterX);
        Resize(ref CenterY);
        Resize(ref CenterZ);
        Resize(ref ExtentX);
        Resize(ref ExtentY);
        Resize(ref ExtentZ);
        Resize(ref LayerBits);
        Resize(ref OtherViewLayerBits);
        Resize(ref RenderingLayers);
        Resize(ref Generations);
        Resize(ref Shadows);
        Resize(ref Orders);
        Resize(ref Sequences);
        Resize(ref SortPoints);
        Resize(ref Blocks);
        Resize(ref Lightmaps);
        Resize(ref UsesLightProbes);
        Resize(ref UsesReflectionProbes);
        Resize(ref AreMirrored);
        Resize(ref Probes);
        Resize(ref Records);
        Resize(ref lastVisibleFrames);
    }

    private static void Resize<T>(ref T[] column) => Array.Resize(ref column, capacity);
}
