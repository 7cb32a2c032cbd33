using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A storage or uniform block of a program. It takes a <see cref="GraphicsBuffer"/>, or an array value of any length.</summary>
/// <param name="name">The block's name; with <see cref="CounterSuffix"/> it stands for the counter of the buffer named before it.</param>
/// <param name="target">Storage or uniform buffer.</param>
/// <param name="binding">The binding point.</param>
internal sealed class BufferSlot(string name, BufferTargetARB target, uint binding)
{
    /// <summary>The first binding that the engine itself doesn't use.</summary>
    public const uint FirstBinding = 2;

    private const string CounterSuffix = "_Counter";

    private readonly bool isCounter = name.EndsWith(CounterSuffix, StringComparison.Ordinal);

    public int Id { get; } = Shader.Id(name.EndsWith(CounterSuffix, StringComparison.Ordinal) ? name[..^CounterSuffix.Length] : name);

    private static GraphicsBuffer Fallback { get => field != null ? field : field = new GraphicsBuffer(1024, 16); } = null!;

    public void Bind(in PropertyValue value)
    {
        var gl = GraphicsDevice.Gl;
        if (value.IsArray && value.Length > 0)
        {
            ArrayUploads.Bind(target, binding, value.Floats);
            return;
        }

        var buffer = value.Reference as GraphicsBuffer;
        if (buffer == null)
            gl.BindBufferBase(target, binding, Fallback.Handle);
        else if (isCounter)
            gl.BindBufferBase(target, binding, buffer.Counter.Handle);
        else
            gl.BindBufferRange(target, binding, buffer.Handle, (nint)value.Number, (nuint)(value.Length > 0 ? value.Length : buffer.AllocatedBytes - (long)value.Number));
    }
}
