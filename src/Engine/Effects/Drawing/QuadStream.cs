/*
 * Streams the vertices of effect quads to the GPU, where effects draw them through one vertex
 * array. Each draw calls Append, which reserves room, points the vertex array at it and returns
 * the span to fill. Because the binding's offset moves with each batch, indices count from zero
 * and one static index buffer serves them all.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A persistently mapped ring buffer of quads, with the vertex array and the indices that all effects share.</summary>
internal sealed unsafe class QuadStream
{
    private const int InitialVertices = 1 << 14;
    private const uint Binding = 0;

    private static QuadStream? shared;

    private readonly StreamBuffer<EffectVertex> vertices = new(InitialVertices);
    private readonly uint indexBuffer;
    private int indexedQuads;

    private QuadStream()
    {
        var gl = GraphicsDevice.Gl;
        gl.CreateVertexArrays(1, out uint vertexArray);
        VertexArray = vertexArray;
        gl.CreateBuffers(1, out indexBuffer);
        gl.VertexArrayElementBuffer(vertexArray, indexBuffer);
        InstanceAttributes.Attach(vertexArray);
        AddAttribute(VertexChannel.Position, nameof(EffectVertex.Position), 3, VertexAttribType.Float);
        AddAttribute(VertexChannel.Normal, nameof(EffectVertex.Normal), 4, VertexAttribType.Byte);
        AddAttribute(VertexChannel.Color, nameof(EffectVertex.Color), 4, VertexAttribType.UnsignedByte);
        AddAttribute(VertexChannel.Uv0, nameof(EffectVertex.Uv), 2, VertexAttribType.UnsignedShort);
    }

    public static QuadStream Shared => shared ??= new QuadStream();

    public uint VertexArray { get; }

    public static void EndFrame() => shared?.vertices.EndFrame();

    /// <summary>Points the vertex array at room for this many quads, which the caller fills before it draws them.</summary>
    public Span<EffectVertex> Append(int quads)
    {
        // Indices are built for twice the request, so 100 quads leave room for 200 before the next
        // rebuild.
        if (quads > indexedQuads)
            BuildIndices(quads * 2);
        var room = vertices.Append(quads * 4, out var first);
        // The vertex array holds a single offset, so a batch has to be drawn before the next
        // Append moves it.
        GraphicsDevice.Gl.VertexArrayVertexBuffer(VertexArray, Binding, vertices.Handle, (nint)first * sizeof(EffectVertex), (uint)sizeof(EffectVertex));
        return room;
    }

    private void AddAttribute(VertexChannel channel, string field, int components, VertexAttribType type)
    {
        var gl = GraphicsDevice.Gl;
        gl.EnableVertexArrayAttrib(VertexArray, (uint)channel);
        // Integer types are normalised: a colour byte of 255 reaches the shader as 1.
        gl.VertexArrayAttribFormat(VertexArray, (uint)channel, components, type, type != VertexAttribType.Float, (uint)Marshal.OffsetOf<EffectVertex>(field));
        gl.VertexArrayAttribBinding(VertexArray, (uint)channel, Binding);
    }

    private void BuildIndices(int quads)
    {
        ReadOnlySpan<int> corners = [0, 1, 2, 2, 3, 0];
        // Quad 1 gets 4, 5, 6, 6, 7, 4: two triangles that share its first and third vertices.
        var indices = new int[quads * corners.Length];
        for (var i = 0; i < indices.Length; i++)
            indices[i] = i / corners.Length * 4 + corners[i % corners.Length];
        // New storage goes under the same buffer name, so the vertex array stays attached to it.
        GraphicsDevice.Gl.NamedBufferData<int>(indexBuffer, indices, BufferUsageARB.StaticDraw);
        indexedQuads = quads;
    }
}
