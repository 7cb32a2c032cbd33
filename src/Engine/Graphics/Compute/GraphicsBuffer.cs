using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A shader storage buffer, bound to the buffer block of the name under which it is set. Initially zero.</summary>
public sealed class GraphicsBuffer : EngineObject
{
    /// <param name="count">Number of elements.</param>
    /// <param name="stride">Size of one element in bytes.</param>
    public GraphicsBuffer(int count, int stride)
    {
        Count = count;
        Stride = stride;
        var gl = GraphicsDevice.Gl;
        gl.CreateBuffers(1, out uint handle);
        gl.NamedBufferData(handle, (nuint)Math.Max((long)count * stride, stride), ReadOnlySpan<byte>.Empty, BufferUsageARB.DynamicDraw);
        gl.ClearNamedBufferData(handle, SizedInternalFormat.R8ui, PixelFormat.RedInteger, PixelType.UnsignedByte, ReadOnlySpan<byte>.Empty);
        Handle = handle;
    }

    ~GraphicsBuffer() => GraphicsDevice.Release(GpuResourceKind.Buffer, Handle);

    public int Count { get; }

    public int Stride { get; }

    internal uint Handle { get; private set; }

    /// <summary>Uploads elements, starting at an index.</summary>
    public void SetData<T>(ReadOnlySpan<T> data, int first = 0) where T : unmanaged
    {
        Check(MemoryMarshal.AsBytes(data).Length, first);
        GraphicsDevice.Gl.NamedBufferSubData(Handle, (nint)first * Stride, data);
    }

    /// <summary>Reads elements back. Slow: it stalls until the GPU is idle.</summary>
    public unsafe void GetData<T>(Span<T> data, int first = 0) where T : unmanaged
    {
        Check(MemoryMarshal.AsBytes(data).Length, first);
        fixed (T* target = data)
            GraphicsDevice.Gl.GetNamedBufferSubData(Handle, (nint)first * Stride, (nuint)(data.Length * Unsafe.SizeOf<T>()), target);
    }

    protected override void OnRelease()
    {
        GraphicsDevice.Release(GpuResourceKind.Buffer, Handle);
        Handle = 0;
        GC.SuppressFinalize(this);
    }

    private void Check(int bytes, int first)
    {
        if (first < 0 || (long)first * Stride + bytes > (long)Count * Stride)
            throw new ArgumentException($"{bytes} bytes from element {first} on don't fit a buffer of {Count} × {Stride} bytes.");
    }
}
