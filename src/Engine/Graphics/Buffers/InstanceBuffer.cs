using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The ring buffer of per-instance data that every scene shader reads.</summary>
internal static class InstanceBuffer
{
    public const int InitialCapacity = 1 << 16;

    private const uint Binding = 1;

    private static StreamBuffer<InstanceData> buffer = null!;
    private static int boundGeneration;

    public static void Start()
    {
        buffer = new StreamBuffer<InstanceData>(InitialCapacity);
        Bind();
    }

    /// <summary>Reserves the instances of a list of draws.</summary>
    public static Span<InstanceData> Append(int count, out int first)
    {
        var instances = buffer.Append(count, out first);
        if (buffer.Generation != boundGeneration)
            Bind();
        return instances;
    }

    /// <summary>Appends one instance that has only a transform, and returns its index.</summary>
    public static int Append(in Matrix4 localToWorld)
    {
        var instance = new InstanceData { MainLight = 1 };
        instance.SetLocalToWorld(localToWorld);
        Append(1, out var index)[0] = instance;
        return index;
    }

    public static void EndFrame() => buffer.EndFrame();

    private static void Bind()
    {
        boundGeneration = buffer.Generation;
        GraphicsDevice.Gl.BindBufferBase(BufferTargetARB.ShaderStorageBuffer, Binding, buffer.Handle);
        InstanceAttributes.SetBuffer(buffer.Handle, buffer.Capacity);
    }
}
