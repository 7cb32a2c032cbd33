using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The GPU side of a skinned mesh: one dispatch skins all queued instances, each into its slot of a shared vertex buffer.</summary>
internal sealed class SkinningBatch
{
    /// <summary>Position, normal and tangent, a vec4 each.</summary>
    public const int OutputStride = 48;

    private const int GroupSize = 64;

    private static readonly int SourceId = Shader.Id("SkinSource");
    private static readonly int PalettesId = Shader.Id("SkinPalettes");
    private static readonly int OutputId = Shader.Id("SkinOutput");
    private static readonly int VertexCountId = Shader.Id("_SkinVertexCount");
    private static readonly int PaletteLengthId = Shader.Id("_SkinPaletteLength");
    private static ComputeShader? kernel;

    private readonly int vertexCount;
    private readonly int paletteLength;
    private readonly GraphicsBuffer source;
    private readonly Stack<int> freeSlots = new();
    private readonly List<Vector4> queued = [];
    private GraphicsBuffer palettes;
    private int slotCount;

    public SkinningBatch(SkinnedMeshData data)
    {
        vertexCount = data.Vertices.Length;
        paletteLength = 1 + data.BoneBounds.Length * SkinPose.RowsPerBone;
        source = GraphicsBuffer.From<SkinVertex>(data.Vertices);
        (Output, palettes) = CreateBuffers(1);
    }

    /// <summary>Replaced when it grows, after which all instances must be skinned and attached again.</summary>
    public GraphicsBuffer Output { get; private set; }

    public bool HasQueued => queued.Count > 0;

    public int TakeSlot()
    {
        if (freeSlots.TryPop(out var slot))
            return slot;
        if (slotCount * vertexCount == Output.Count)
        {
            EngineObject.DestroyNow(Output);
            EngineObject.DestroyNow(palettes);
            (Output, palettes) = CreateBuffers(slotCount * 2);
        }

        return slotCount++;
    }

    public void ReturnSlot(int slot) => freeSlots.Push(slot);

    public nint OffsetOf(int slot) => (nint)slot * vertexCount * OutputStride;

    public void Queue(int slot, ReadOnlySpan<Vector4> palette)
    {
        queued.Add(new Vector4(slot));
        queued.AddRange(palette);
    }

    public void Dispatch()
    {
        if (kernel == null)
            kernel = ComputeShader.Find("Brennik/Skinning")!;
        palettes.SetData<Vector4>(CollectionsMarshal.AsSpan(queued));
        kernel.SetBuffer(0, SourceId, source);
        kernel.SetBuffer(0, PalettesId, palettes);
        kernel.SetBuffer(0, OutputId, Output);
        kernel.SetInt(VertexCountId, vertexCount);
        kernel.SetInt(PaletteLengthId, paletteLength);
        kernel.Dispatch(0, (vertexCount + GroupSize - 1) / GroupSize, queued.Count / paletteLength, 1);
        queued.Clear();
    }

    public void Release()
    {
        EngineObject.DestroyNow(source);
        EngineObject.DestroyNow(palettes);
        EngineObject.DestroyNow(Output);
    }

    private (GraphicsBuffer Output, GraphicsBuffer Palettes) CreateBuffers(int slots) =>
        (new GraphicsBuffer(slots * vertexCount, OutputStride), new GraphicsBuffer(slots * paletteLength, Unsafe.SizeOf<Vector4>()));
}
