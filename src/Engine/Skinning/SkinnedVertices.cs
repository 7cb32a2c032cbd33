using Silk.NET.OpenGL;

namespace Engine;

/// <summary>One renderer's skinned vertices on the GPU, and the view of its mesh through which all passes draw them.</summary>
internal sealed class SkinnedVertices
{
    private const int NoSlot = -1;

    private readonly SkinnedMeshRenderer renderer;
    private readonly SkinPose pose;
    private int slot = NoSlot;
    private uint vertexArray;
    private GraphicsBuffer? attachedOutput;
    private GraphicsBuffer? skinnedOutput;
    private int skinnedVersion;

    public SkinnedVertices(SkinnedMeshRenderer renderer, SkinPose pose)
    {
        this.renderer = renderer;
        this.pose = pose;
        View = pose.Data.Mesh.CreateView(this);
    }

    public Mesh View { get; }

    public SkinningBatch Batch => pose.Data.Batch;

    /// <summary>The last frame in which any pass drew the vertices, shadow passes included.</summary>
    public long LastDrawnFrame { get; private set; } = long.MinValue;

    public void EnsureSlot()
    {
        if (slot == NoSlot)
            slot = Batch.TakeSlot();
    }

    /// <summary>Queues the instance in its batch, unless the output already holds this pose. It must have a slot.</summary>
    public void QueueIfStale()
    {
        if (skinnedVersion == pose.Version && ReferenceEquals(skinnedOutput, Batch.Output))
            return;
        (skinnedVersion, skinnedOutput) = (pose.Version, Batch.Output);
        Batch.Queue(slot, pose.Palette);
    }

    /// <summary>Returns the vertex array for a draw. A renderer that has only just come into view is skinned here.</summary>
    public uint Prepare()
    {
        LastDrawnFrame = Time.FrameCount;
        renderer.EnsurePoseIsCurrent();
        EnsureSlot();

        // The buffers are gone if the mesh was changed during this frame's rendering; the bind pose stands in until the next.
        if (Batch.Output == null)
            return pose.Data.Mesh.Prepare();
        QueueIfStale();
        if (Batch.HasQueued)
            Batch.Dispatch();
        if (!ReferenceEquals(attachedOutput, Batch.Output))
            Attach(GraphicsDevice.Gl);
        return vertexArray;
    }

    /// <summary>Frees the slot and the vertex array; the next draw takes new ones.</summary>
    public void Release()
    {
        if (slot != NoSlot)
            Batch.ReturnSlot(slot);
        GraphicsDevice.Release(GpuResourceKind.VertexArray, vertexArray);
        (slot, vertexArray, attachedOutput, skinnedOutput) = (NoSlot, 0, null, null);
    }

    private void Attach(GL gl)
    {
        if (vertexArray == 0)
        {
            gl.CreateVertexArrays(1, out vertexArray);
            InstanceAttributes.Attach(vertexArray);
        }

        pose.Data.Mesh.AttachBuffers(vertexArray);
        attachedOutput = Batch.Output;
        for (var channel = (uint)VertexChannel.Position; channel <= (uint)VertexChannel.Tangent; channel++)
        {
            gl.EnableVertexArrayAttrib(vertexArray, channel);
            gl.VertexArrayAttribFormat(vertexArray, channel, 4, VertexAttribType.Float, false, channel * 4 * sizeof(float));
            gl.VertexArrayAttribBinding(vertexArray, channel, channel);
            gl.VertexArrayVertexBuffer(vertexArray, channel, attachedOutput.Handle, Batch.OffsetOf(slot), SkinningBatch.OutputStride);
        }
    }
}
