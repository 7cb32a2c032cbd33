using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The records of all objects drawn lately, in one buffer that every shader sees.</summary>
internal static class ObjectRecords
{
    public const int FirstCapacity = 1 << 16;

    private const uint Binding = 1;

    private static StreamBuffer<ObjectRecord> buffer = null!;
    private static int boundGeneration;

    public static void Start()
    {
        buffer = new StreamBuffer<ObjectRecord>(FirstCapacity);
        Bind();
    }

    /// <summary>Room for the records of a list of draws.</summary>
    public static Span<ObjectRecord> Append(int count, out int first)
    {
        var records = buffer.Append(count, out first);
        if (buffer.Generation != boundGeneration)
        {
            InstanceIndices.Cover(buffer.Capacity);
            Bind();
        }
        return records;
    }

    /// <summary>Adds the record of a single object that only has a place.</summary>
    public static int Append(in Matrix4 placement)
    {
        var record = new ObjectRecord { MainLight = 1 };
        record.SetPlacement(placement);
        Append(1, out var index)[0] = record;
        return index;
    }

    public static void EndFrame() => buffer.EndFrame();

    private static void Bind()
    {
        boundGeneration = buffer.Generation;
        GraphicsDevice.Gl.BindBufferBase(BufferTargetARB.ShaderStorageBuffer, Binding, buffer.Handle);
    }
}
