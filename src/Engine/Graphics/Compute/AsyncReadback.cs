using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// Reads buffers back without stalling: the GPU copies into a staging buffer, and a fence tells when it is done. Callbacks run on
/// the main thread at the start of a later frame, in the order of their requests.
/// </summary>
public static class AsyncReadback
{
    private static readonly Queue<Transfer> Pending = new();
    private static readonly Stack<Transfer> Free = new();

    /// <summary>Requests the content that the buffer has now; changing or destroying it afterwards does no harm.</summary>
    public static void Request(GraphicsBuffer? buffer, Action<ReadbackResult> callback)
    {
        var transfer = Free.TryPop(out var pooled) ? pooled : new Transfer();
        transfer.Begin(buffer, callback);
        Pending.Enqueue(transfer);
    }

    /// <summary>Runs the callbacks of finished requests; those that a callback makes wait for the next frame.</summary>
    internal static void Deliver()
    {
        for (var due = Pending.Count; due > 0 && Pending.Peek().Poll(); due--)
        {
            var transfer = Pending.Dequeue();
            transfer.Finish();
            Free.Push(transfer);
        }
    }

    private sealed unsafe class Transfer
    {
        // Mapped for good, so that the driver keeps it where the CPU can read it.
        private uint staging;
        private byte* mapped;
        private byte[] data = [];
        private int byteCount;
        private nint fence;
        private bool hasError;
        private Action<ReadbackResult>? callback;

        public void Begin(GraphicsBuffer? source, Action<ReadbackResult> onDone)
        {
            callback = onDone;
            hasError = source == null;
            if (hasError)
                return;
            byteCount = source!.ByteCount;
            if (data.Length < byteCount)
                Allocate(byteCount);
            var gl = GraphicsDevice.Gl;
            gl.CopyNamedBufferSubData(source.Handle, staging, 0, 0, (nuint)byteCount);
            fence = gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
        }

        /// <summary>Whether the copy has finished or failed.</summary>
        public bool Poll()
        {
            if (hasError)
                return true;
            var gl = GraphicsDevice.Gl;
            var status = gl.ClientWaitSync(fence, SyncObjectMask.Bit, 0);
            if (status == GLEnum.TimeoutExpired)
                return false;
            gl.DeleteSync(fence);
            hasError = status == GLEnum.WaitFailed;
            return true;
        }

        public void Finish()
        {
            var result = data.AsMemory(0, hasError ? 0 : byteCount);
            if (!hasError)
                new ReadOnlySpan<byte>(mapped, byteCount).CopyTo(result.Span);
            callback.Raise(new ReadbackResult(result, hasError));
            callback = null;
        }

        private void Allocate(int bytes)
        {
            const uint access = (uint)(GLEnum.MapReadBit | GLEnum.MapPersistentBit | GLEnum.MapCoherentBit);
            var gl = GraphicsDevice.Gl;
            GraphicsDevice.Release(GpuResourceKind.Buffer, staging);
            gl.CreateBuffers(1, out staging);
            gl.NamedBufferStorage(staging, (nuint)bytes, null, (BufferStorageMask)access);
            mapped = (byte*)gl.MapNamedBufferRange(staging, 0, (nuint)bytes, (MapBufferAccessMask)access);
            if (mapped is null)
                throw new DisplayException("The graphics driver failed to map a buffer persistently.");
            data = new byte[bytes];
        }
    }
}
