using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The ring buffer through which array values reach shaders that declare them as a block.</summary>
internal static class ArrayUploads
{
    private const int InitialFloats = 1 << 18;

    private static StreamBuffer<float> buffer = null!;

    public static void Start() => buffer = new StreamBuffer<float>(InitialFloats, GraphicsBuffer.OffsetAlignment / sizeof(float));

    /// <summary>Uploads an array and binds it for the next draw.</summary>
    public static void Bind(BufferTargetARB target, uint binding, ReadOnlySpan<float> values)
    {
        values.CopyTo(buffer.Append(values.Length, out var first));
        GraphicsDevice.Gl.BindBufferRange(target, binding, buffer.Handle, first * sizeof(float), (nuint)values.Length * sizeof(float));
    }

    public static void EndFrame() => buffer.EndFrame();
}
