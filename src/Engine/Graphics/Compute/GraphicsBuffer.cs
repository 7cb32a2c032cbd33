using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// An array in GPU memory, initially zero. Any buffer can serve as a storage block, a uniform block, an append buffer or the
/// arguments of an indirect draw or dispatch.
/// </summary>
public sealed class GraphicsBuffer : EngineObject
{
    /// <summary>A bound range must start at a multiple of this many bytes, the most that OpenGL lets a driver demand.</summary>
    public const int OffsetAlignment = 256;

    private GraphicsBuffer? counter;

    /// <param name="count">Number of elements.</param>
    /// <param name="stride">Size of one element in bytes.</param>
    public GraphicsBuffer(int count, int stride)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(stride);
        Count = count;
        Stride = stride;
        ByteCount = checked(count * stride);
        var gl = GraphicsDevice.Gl;
        gl.CreateBuffers(1, out uint handle);
        gl.NamedBufferData(handle, (nuint)AllocatedBytes, ReadOnlySpan<byte>.Empty, BufferUsageARB.DynamicDraw);
        gl.ClearNamedBufferData(handle, SizedInternalFormat.R8ui, PixelFormat.RedInteger, PixelType.UnsignedByte, ReadOnlySpan<byte>.Empty);
        Handle = handle;
    }

    ~GraphicsBuffer() => GraphicsDevice.Release(GpuResourceKind.Buffer, Handle);

    public int Count { get; }

    public int Stride { get; }

    public int ByteCount { get; }

    internal uint Handle { get; private set; }

    /// <summary>OpenGL can't bind an empty buffer, so there is always room for one element.</summary>
    internal int AllocatedBytes => Math.Max(ByteCount, Stride);

    /// <summary>The number of appended elements, which kernels see as the block "NAME_Counter".</summary>
    internal GraphicsBuffer Counter => counter != null ? counter : counter = new GraphicsBuffer(1, sizeof(uint));

    /// <summary>Creates a buffer that holds these elements.</summary>
    public static unsafe GraphicsBuffer From<T>(ReadOnlySpan<T> data) where T : unmanaged
    {
        var buffer = new GraphicsBuffer(data.Length, sizeof(T));
        buffer.SetData(data);
        return buffer;
    }

    /// <summary>Uploads elements, starting at an index.</summary>
    public void SetData<T>(ReadOnlySpan<T> data, int first = 0) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(data);
        CheckBytes((long)first * Stride, bytes.Length);
        GraphicsDevice.Gl.NamedBufferSubData(Handle, (nint)first * Stride, bytes);
    }

    /// <inheritdoc cref="SetData{T}(ReadOnlySpan{T}, int)"/>
    [OverloadResolutionPriority(-1)]
    public void SetData<T>(List<T> data, int first = 0) where T : unmanaged => SetData<T>(CollectionsMarshal.AsSpan(data), first);

    /// <summary>Reads elements back. Slow: it stalls until the GPU is idle; see <see cref="AsyncReadback"/>.</summary>
    public unsafe void GetData<T>(Span<T> data, int first = 0) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(data);
        CheckBytes((long)first * Stride, bytes.Length);
        fixed (byte* target = bytes)
            GraphicsDevice.Gl.GetNamedBufferSubData(Handle, (nint)first * Stride, (nuint)bytes.Length, target);
    }

    /// <summary>Sets the append counter, usually to 0 before a kernel appends.</summary>
    public void SetCounter(uint value) => Counter.SetData(new ReadOnlySpan<uint>(in value));

    /// <summary>Copies the append counter into another buffer on the GPU, such as into indirect arguments.</summary>
    public void CopyCounterTo(GraphicsBuffer destination, int byteOffset)
    {
        destination.CheckBytes(byteOffset, sizeof(uint));
        GraphicsDevice.Gl.CopyNamedBufferSubData(Counter.Handle, destination.Handle, 0, byteOffset, sizeof(uint));
    }

    /// <summary>Throws unless the range can be bound to a block.</summary>
    internal void CheckRange(int byteOffset, int byteCount)
    {
        if (byteOffset % OffsetAlignment != 0)
            throw new ArgumentException($"The offset of a bound range must be a multiple of {OffsetAlignment} bytes, but is {byteOffset}.");
        CheckBytes(byteOffset, byteCount);
    }

    /// <summary>Throws unless the bytes lie inside the buffer.</summary>
    internal void CheckBytes(long byteOffset, int byteCount)
    {
        ObjectDisposedException.ThrowIf(IsDestroyed, this);
        if (byteOffset < 0 || byteCount < 0 || byteOffset + byteCount > ByteCount)
            throw new ArgumentException($"{byteCount} bytes at offset {byteOffset} don't fit a buffer of {Count} × {Stride} bytes.");
    }

    protected override void OnRelease()
    {
        DestroyNow(counter);
        GraphicsDevice.Release(GpuResourceKind.Buffer, Handle);
        Handle = 0;
        GC.SuppressFinalize(this);
    }
}
