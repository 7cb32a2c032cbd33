using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// The indices 0, 1, 2, … as an instanced vertex attribute. Starting it at the first record of a draw tells each instance
/// since gl_InstanceID doesn't include the base instance.
/// </summary>
internal static class InstanceIndices
{
    private const uint Location = 10;

    private static uint buffer;

    public static void Start()
    {
        GraphicsDevice.Gl.CreateBuffers(1, out buffer);
        Reserve(InstanceBuffer.InitialCapacity);
    }

    /// <summary>Grows the sequence to the capacity of the instance buffer.</summary>
    public static void Reserve(int count)
    {
        var indices = new uint[count];
        for (var i = 0u; i < indices.Length; i++)
            indices[i] = i;
        GraphicsDevice.Gl.NamedBufferData<uint>(buffer, indices, BufferUsageARB.StaticDraw);
    }

    public static void Attach(uint vertexArray)
    {
        var gl = GraphicsDevice.Gl;
        gl.EnableVertexArrayAttrib(vertexArray, Location);
        gl.VertexArrayAttribIFormat(vertexArray, Location, 1, VertexAttribIType.UnsignedInt, 0);
        gl.VertexArrayAttribBinding(vertexArray, Location, Location);
        gl.VertexArrayVertexBuffer(vertexArray, Location, buffer, 0, sizeof(uint));
        gl.VertexArrayBindingDivisor(vertexArray, Location, 1);
    }
}
