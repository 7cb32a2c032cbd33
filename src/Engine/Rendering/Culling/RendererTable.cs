using System.Numerics;

namespace Engine;

/// <summary>
/// All active renderers. What culling reads stands in arrays of its own, for SIMD. A slot that is used again has a new generation.
/// </summary>
internal static class RendererTable
{
    private static readonly Stack<int> FreeSlots = new();
    private static readonly List<int> DirtySlots = [];

    /// <summary>Slots in use lie below this number.</summary>
    public static int Count { get; private set; }

    public static RendererRow[] Rows = new RendererRow[256];

    /// <summary>What the shaders get for each renderer.</summary>
    public static InstanceData[] Instances = new InstanceData[256];

    /// <summary>Centre and extents of the bounds.</summary>
    public static float[] CenterX = new float[256], CenterY = new float[256], CenterZ = new float[256];
    public static float[] ExtentX = new float[256], ExtentY = new float[256], ExtentZ = new float[256];

    /// <summary>The bit of the object's layer; 0 for free and hidden slots.</summary>
    public static uint[] LayerBits = new uint[256];

    /// <summary>The same for views other than the main one, which see what is hidden from that.</summary>
    public static uint[] OtherViewLayerBits = new uint[256];

    public static Renderer? At(int slot) => Rows[slot].Renderer;

    public static Vector3 Center(int slot) => new(CenterX[slot], CenterY[slot], CenterZ[slot]);

    public static bool IsLightmapped(int slot) => LightmapTable.Find(Rows[slot].Lightmap) is not null;

    public static long LastVisibleFrame(int slot) => Rows[slot].LastVisibleFrame;

    public static void MarkVisible(int slot) => Rows[slot].LastVisibleFrame = Time.FrameCount;

    /// <summary>Takes the place of culling in a frame that isn't drawn: what was visible stays so, and so is what appears meanwhile.</summary>
    public static void KeepVisible()
    {
        for (var slot = 0; slot < Count; slot++)
        {
            if (Rows[slot].LastVisibleFrame >= Time.FrameCount - 1 || Rows[slot].LastVisibleFrame < 0)
                MarkVisible(slot);
        }
    }

    /// <summary>Whether a renderer casts shadows and is on one of these rendering layers.</summary>
    public static bool CastsShadow(int slot, uint renderingLayers) =>
        Rows[slot].Shadows != ShadowCasting.Off && (Rows[slot].RenderingLayers & renderingLayers) != 0;

    public static int Add(Renderer? renderer)
    {
        if (!FreeSlots.TryPop(out var slot))
        {
            if (Count == Rows.Length)
                Grow();
            slot = Count++;
        }
        Rows[slot] = new RendererRow { Renderer = renderer, Generation = Rows[slot].Generation };
        MarkDirty(slot);
        return slot;
    }

    public static void Remove(int slot)
    {
        Rows[slot] = new RendererRow { Generation = Rows[slot].Generation + 1 };
        LayerBits[slot] = OtherViewLayerBits[slot] = 0;
        FreeSlots.Push(slot);
    }

    public static void MarkDirty(int slot)
    {
        if (Rows[slot].IsDirty)
            return;
        Rows[slot].IsDirty = true;
        DirtySlots.Add(slot);
    }

    /// <summary>Brings the table up to date with the scene.</summary>
    public static void Refresh()
    {
        for (var i = 0; i < DirtySlots.Count; i++)
        {
            var slot = DirtySlots[i];
            Rows[slot].IsDirty = false;
            Rows[slot].Renderer.OrNull()?.WriteTo(new Writer(slot));
        }
        DirtySlots.Clear();
    }

    /// <summary>One row of the table, for its renderer to fill.</summary>
    public readonly struct Writer(int slot)
    {
        public void SetDraws(List<SubMeshDraw> list)
        {
            ref var draws = ref Rows[slot].Draws;
            if (draws.Length != list.Count)
                draws = new SubMeshDraw[list.Count];
            list.CopyTo(draws);
        }

        /// <summary>Fills a row that has no renderer, with a renderer's default settings.</summary>
        public void SetUnowned(SubMeshDraw[] ownDraws, in Bounds bounds, in Matrix4 localToWorld, int layer, PropertySheet? block)
        {
            SetBounds(bounds);
            LayerBits[slot] = OtherViewLayerBits[slot] = 1u << layer;
            ref var row = ref Rows[slot];
            row = new RendererRow { Generation = row.Generation, Draws = ownDraws, Block = block, SortPoint = bounds.Center, IsMirrored = localToWorld.IsMirrored };
            Instances[slot] = new InstanceData { MainLight = 1 };
            Instances[slot].SetLocalToWorld(localToWorld);
        }

        public void Set(Renderer renderer, in Bounds bounds, in Matrix4 localToWorld)
        {
            SetBounds(bounds);
            var bits = 1u << renderer.CullingLayer;
            LayerBits[slot] = (renderer.HiddenFrom & Views.Main) != 0 ? 0 : bits;
            OtherViewLayerBits[slot] = (renderer.HiddenFrom & Views.Others) != 0 ? 0 : bits;
            ref var row = ref Rows[slot];
            row.RenderingLayers = renderer.RenderingLayerMask;
            row.Shadows = renderer.ShadowCasting;
            row.Order = ((long)renderer.SortingLayer << 32) + renderer.SortingOrder;
            row.Sequence = renderer.Sequence;
            row.SortPoint = renderer.SortPoint(bounds);
            row.Block = renderer.Block;
            row.Lightmap = renderer.LightmapIndex;
            row.UsesLightProbes = renderer.UseLightProbes;
            row.UsesReflectionProbes = renderer.UseReflectionProbes;
            row.IsMirrored = localToWorld.IsMirrored;
            ref var instance = ref Instances[slot];
            instance.SetLocalToWorld(localToWorld);
            instance.MainLight = renderer.ReceiveShadows ? 1u : 2u;
            instance.LightmapScaleOffset = renderer.LightmapScaleOffset;
        }

        private void SetBounds(in Bounds bounds)
        {
            (CenterX[slot], CenterY[slot], CenterZ[slot]) = (bounds.Center.X, bounds.Center.Y, bounds.Center.Z);
            (ExtentX[slot], ExtentY[slot], ExtentZ[slot]) = (bounds.Extents.X, bounds.Extents.Y, bounds.Extents.Z);
        }
    }

    private static void Grow()
    {
        Array.Resize(ref Rows, Rows.Length * 2);
        Resize(ref Instances);
        Resize(ref CenterX);
        Resize(ref CenterY);
        Resize(ref CenterZ);
        Resize(ref ExtentX);
        Resize(ref ExtentY);
        Resize(ref ExtentZ);
        Resize(ref LayerBits);
        Resize(ref OtherViewLayerBits);
    }

    private static void Resize<T>(ref T[] column) => Array.Resize(ref column, Rows.Length);
}
