using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// The instanced vertex attributes of every vertex array: the instance's index in the instance buffer (gl_InstanceID doesn't include the
/// base instance), and its <see cref="InstanceData"/>. The software rasteriser fetches attributes much faster than storage buffers.
/// </summary>
internal static class InstanceAttributes
{
    private const uint IndexLocation = 10;
    private const uint DataLocation = 11;

    /// <summary>The vectors of floats at the start of an <see cref="InstanceData"/>; one of integers follows them.</summary>
    private const uint FloatVectors = 4;
    private const uint VectorBytes = 16;

    private static readonly HashSet<uint> VertexArrays = [];

    private static uint indexBuffer;
    private static uint dataBuffer;

    public static void Start()
    {
        VertexArrays.Clear();
        GraphicsDevice.Gl.CreateBuffers(1, out indexBuffer);
    }

    /// <summary>Points all vertex arrays at a new instance buffer.</summary>
    public static void SetBuffer(uint buffer, int capacity)
    {
        var indices = new uint[capacity];
        for (var i = 0u; i < indices.Length; i++)
            indices[i] = i;
        GraphicsDevice.Gl.NamedBufferData<uint>(indexBuffer, indices, BufferUsageARB.StaticDraw);
        dataBuffer = buffer;
        foreach (var vertexArray in VertexArrays)
            Unpin(vertexArray);
    }

    /// <summary>Gives all instances the same entry, by a stride of zero, whatever their count and base instance are.</summary>
    public static void Pin(uint vertexArray, int index) => BindBuffers(vertexArray, index, step: 0);

    public static void Unpin(uint vertexArray) => BindBuffers(vertexArray, first: 0, step: 1);

    public static void Attach(uint vertexArray)
    {
        var gl = GraphicsDevice.Gl;
        gl.VertexArrayAttribIFormat(vertexArray, IndexLocation, 1, VertexAttribIType.UnsignedInt, 0);
        for (var i = 0u; i < FloatVectors; i++)
            gl.VertexArrayAttribFormat(vertexArray, DataLocation + i, 4, VertexAttribType.Float, false, i * VectorBytes);
        gl.VertexArrayAttribIFormat(vertexArray, DataLocation + FloatVectors, 4, VertexAttribIType.UnsignedInt, FloatVectors * VectorBytes);
        for (var location = IndexLocation; location <= DataLocation + FloatVectors; location++)
        {
            gl.EnableVertexArrayAttrib(vertexArray, location);
            gl.VertexArrayAttribBinding(vertexArray, location, Math.Min(location, DataLocation));
        }
        gl.VertexArrayBindingDivisor(vertexArray, IndexLocation, 1);
        gl.VertexArrayBindingDivisor(vertexArray, DataLocation, 1);
        Unpin(vertexArray);
        VertexArrays.Add(vertexArray);
    }

    /// <summary>Forgets a vertex array that is being deleted.</summary>
    public static void Evict(uint vertexArray) => VertexArrays.Remove(vertexArray);

    private static void BindBuffers(uint vertexArray, int first, uint step)
    {
        var gl = GraphicsDevice.Gl;
        var dataBytes = Unsafe.SizeOf<InstanceData>();
        gl.VertexArrayVertexBuffer(vertexArray, IndexLocation, indexBuffer, first * sizeof(uint), step * sizeof(uint));
        gl.VertexArrayVertexBuffer(vertexArray, DataLocation, dataBuffer, first * dataBytes, step * (uint)dataBytes);
    }
}
