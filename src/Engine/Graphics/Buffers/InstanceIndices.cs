using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// The sequence 0, 1, 2, … as an instanced vertex attribute. It gives each instance its index in the instance buffer,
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

    /// <summary>Gives all instances the same index, by a stride of zero, whatever their count and base instance are.</summary>
    public static void Pin(uint vertexArray, int index) =>
        GraphicsDevice.Gl.VertexArrayVertexBuffer(vertexArray, Location, buffer, index * sizeof(uint), 0);

    public static void Unpin(uint vertexArray) => GraphicsDevice.Gl.VertexArrayVertexBuffer(vertexArray, Location, buffer, 0, sizeof(uint));

    public static void Attach(uint vertexArray)
    {
        var gl = GraphicsDevice.Gl;
        gl.EnableVertexArrayAttrib(vertexArray, Location);
        gl.VertexArrayAttribIFormat(vertexArray, Location, 1, VertexAttribIType.UnsignedInt, 0);
        gl.VertexArrayAttribBinding(vertexArray, Location, Location);
        Unpin(vertexArray);
        gl.VertexArrayBindingDivisor(vertexArray, Location, 1);
    }
}
