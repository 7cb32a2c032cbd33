using Silk.NET.OpenGL;

namespace Engine;

// The GPU side of a mesh: a vertex buffer with one range for each channel, an index buffer and a vertex array object.
public sealed partial class Mesh
{
    /// <summary>Scratch space for converting indices to 16 bits.</summary>
    private static ushort[] shortIndices = [];

    private uint vertexArray;
    private uint vertexBuffer;
    private uint indexBuffer;
    private bool verticesChanged = true;
    private bool indicesChanged = true;
    private bool hasWideIndices;

    ~Mesh()
    {
        ReleaseBuffers();
        Ids.Return(SortId);
    }

    /// <summary>Uploads the mesh now instead of at its first draw.</summary>
    /// <param name="keepReadable">False drops the copy in main memory: the mesh can't be changed or read any more.</param>
    [ScriptMember]
    public void Upload(bool keepReadable = true)
    {
        Prepare();
        if (keepReadable)
            return;
        IsReadable = false;

        // Skinning and baking go on reading the vertices.
        if (boneWeights.Length > 0)
            return;
        Array.Clear(streams);
        indices = [];
    }

    internal DrawElementsType IndexType => hasWideIndices ? DrawElementsType.UnsignedInt : DrawElementsType.UnsignedShort;

    internal int IndexBytes => hasWideIndices ? 4 : 2;

    /// <summary>Uploads whatever has changed.</summary>
    /// <returns>The vertex array to draw with.</returns>
    internal uint Prepare()
    {
        if (viewOf is not null)
            return viewOf.Prepare();
        if (streamVertices is not null)
            return streamVertices();
        if (!verticesChanged && !indicesChanged)
            return vertexArray;
        var gl = GraphicsDevice.Gl;
        if (vertexArray == 0)
        {
            gl.CreateVertexArrays(1, out vertexArray);
            gl.CreateBuffers(1, out vertexBuffer);
            gl.CreateBuffers(1, out indexBuffer);
            gl.VertexArrayElementBuffer(vertexArray, indexBuffer);
            InstanceAttributes.Attach(vertexArray);
        }
        if (verticesChanged)
            UploadVertices(gl);
        if (indicesChanged || hasWideIndices != VertexCount > ushort.MaxValue)
            UploadIndices(gl);
        verticesChanged = indicesChanged = false;
        return vertexArray;
    }

    private unsafe void UploadVertices(GL gl)
    {
        var total = 0;
        foreach (var stream in streams)
            total += stream?.Length ?? 0;
        gl.NamedBufferData(vertexBuffer, (nuint)Math.Max(total, 4), null, BufferUsageARB.DynamicDraw);
        var offset = 0;
        foreach (var stream in streams)
        {
            if (stream is not { Length: > 0 })
                continue;
            gl.NamedBufferSubData(vertexBuffer, offset, stream.Bytes);
            offset += stream.Length;
        }
        AttachStreams(vertexArray);
    }

    private void AttachStreams(uint target)
    {
        var gl = GraphicsDevice.Gl;
        var offset = 0;
        for (var channel = 0u; channel < streams.Length; channel++)
        {
            if (streams[channel] is not { Length: > 0 } stream)
            {
                gl.DisableVertexArrayAttrib(target, channel);
                continue;
            }
            gl.EnableVertexArrayAttrib(target, channel);
            gl.VertexArrayAttribFormat(target, channel, stream.Components, stream.Type, stream.Normalized, 0);
            gl.VertexArrayAttribBinding(target, channel, channel);
            gl.VertexArrayVertexBuffer(target, channel, vertexBuffer, offset, (uint)stream.Stride);
            offset += stream.Length;
        }
    }

    private void UploadIndices(GL gl)
    {
        hasWideIndices = VertexCount > ushort.MaxValue;
        var all = indices.AsSpan(0, indexCount);
        if (hasWideIndices)
        {
            gl.NamedBufferData<int>(indexBuffer, all, BufferUsageARB.DynamicDraw);
            return;
        }
        if (shortIndices.Length < indexCount)
            shortIndices = new ushort[Math.Max(indexCount, shortIndices.Length * 2)];
        for (var i = 0; i < indexCount; i++)
            shortIndices[i] = (ushort)all[i];
        gl.NamedBufferData<ushort>(indexBuffer, shortIndices.AsSpan(0, indexCount), BufferUsageARB.DynamicDraw);
    }

    private void ReleaseBuffers()
    {
        GraphicsDevice.Release(GpuResourceKind.VertexArray, vertexArray);
        GraphicsDevice.Release(GpuResourceKind.Buffer, vertexBuffer);
        GraphicsDevice.Release(GpuResourceKind.Buffer, indexBuffer);
        vertexArray = vertexBuffer = indexBuffer = 0;
    }

    protected override void OnRelease()
    {
        ReleaseBuffers();
        DropSkinData();
    }
}
