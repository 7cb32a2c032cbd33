using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// A persistently mapped ring buffer. Fences keep the CPU from overwriting what the GPU may still read, and there is room for so many
/// frames that it waits only when the GPU is that far behind.
/// </summary>
internal sealed unsafe class StreamBuffer<T> where T : unmanaged
{
    /// <summary>The one that is written, and those that the driver may have queued.</summary>
    private const int FramesInFlight = 3;

    private readonly int alignment;
    private readonly Queue<(nint Fence, long End)> fences = new();

    private T* memory;
    private int capacity;
    private long head;
    private long fenced;
    private long freed;

    /// <param name="capacity">Initial number of entries; it grows if one frame needs more.</param>
    /// <param name="alignment">Blocks start at multiples of this many entries.</param>
    public StreamBuffer(int capacity, int alignment = 1)
    {
        this.alignment = alignment;
        Create(capacity);
    }

    public uint Handle { get; private set; }

    /// <summary>Changes when the buffer has grown and must be rebound.</summary>
    public int Generation { get; private set; }

    public int Capacity => capacity;

    /// <summary>Reserves a block of entries, to be written before the next draw.</summary>
    /// <param name="count">Number of entries.</param>
    /// <param name="first">The index of the first entry in the buffer.</param>
    public Span<T> Append(int count, out int first)
    {
        if (count > capacity / 2)
            Create(CapacityFor(count * 2L));
        head = (head + alignment - 1) / alignment * alignment;
        // A block never wraps around the end.
        if (head % capacity + count > capacity)
            head += capacity - head % capacity;
        if (head + count - freed > capacity)
            MakeRoom(count);
        first = (int)(head % capacity);
        head += count;
        return new Span<T>(memory + first, count);
    }

    /// <summary>Inserts a fence; the frame's entries are free once the GPU has passed it.</summary>
    public void EndFrame()
    {
        var used = head - fenced;
        if (used == 0)
            return;
        if (used * FramesInFlight > capacity)
        {
            Create(CapacityFor(used * FramesInFlight));
            return;
        }
        fenced = head;
        fences.Enqueue((GraphicsDevice.Gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None), head));
        // Retire the fences that are already signalled.
        while (fences.Count > 1 && GraphicsDevice.Gl.ClientWaitSync(fences.Peek().Fence, 0u, 0) != GLEnum.TimeoutExpired)
            TakeOldest();
    }

    private static int CapacityFor(long count) => (int)System.Numerics.BitOperations.RoundUpToPowerOf2((ulong)count);

    /// <summary>Waits until old frames are done; if the present one has filled the buffer alone, it grows.</summary>
    private void MakeRoom(int count)
    {
        const ulong second = 1_000_000_000;
        while (head + count - freed > capacity)
        {
            if (fences.Count == 0)
            {
                Create(capacity * 2);
                return;
            }
            while (GraphicsDevice.Gl.ClientWaitSync(fences.Peek().Fence, SyncObjectMask.Bit, second) == GLEnum.TimeoutExpired)
            {
            }
            TakeOldest();
        }
    }

    private void TakeOldest()
    {
        var (fence, end) = fences.Dequeue();
        GraphicsDevice.Gl.DeleteSync(fence);
        freed = end;
    }

    private void Create(int newCapacity)
    {
        var gl = GraphicsDevice.Gl;
        // The driver keeps the old buffer alive until its draws are done.
        GraphicsDevice.Release(GpuResourceKind.Buffer, Handle);
        foreach (var (fence, _) in fences)
            gl.DeleteSync(fence);
        fences.Clear();
        capacity = newCapacity;
        head = fenced = freed = 0;
        var size = (nuint)((long)capacity * Unsafe.SizeOf<T>());
        gl.CreateBuffers(1, out uint handle);
        const uint persistent = (uint)(GLEnum.MapWriteBit | GLEnum.MapPersistentBit | GLEnum.MapCoherentBit);
        gl.NamedBufferStorage(handle, size, null, (BufferStorageMask)persistent);
        memory = (T*)gl.MapNamedBufferRange(handle, 0, size, (MapBufferAccessMask)persistent);
        if (memory is null)
            throw new DisplayException("The graphics driver failed to map a buffer persistently.");
        Handle = handle;
        Generation++;
    }
}
