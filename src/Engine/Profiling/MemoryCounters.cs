using System.Diagnostics;

namespace Engine;

/// <summary>A snapshot of the process's memory use, in bytes.</summary>
/// <param name="Allocated">The working set.</param>
/// <param name="Reserved">The committed memory.</param>
/// <param name="HeapUsed">What managed objects occupy.</param>
/// <param name="HeapSize">What the garbage collector has committed.</param>
[ScriptType("Engine.Profiling.MemoryCounters")]
public readonly record struct MemoryCounters(
    [property: ScriptMember] long Allocated, [property: ScriptMember] long Reserved,
    [property: ScriptMember] long HeapUsed, [property: ScriptMember] long HeapSize)
{
    /// <summary>How many textures exist on the GPU now, render targets included.</summary>
    [ScriptMember] public static int TextureCount => GraphicsDevice.TextureCount;

    /// <summary>The bytes of all managed objects that any thread has made since the program started, collected or not.</summary>
    [ScriptMember] public static double TotalAllocated => GC.GetTotalAllocatedBytes(precise: true);

    public static long ToMegabytes(long bytes) => bytes / (1024 * 1024);

    /// <summary>Asks the operating system, which is too slow for every frame of a normal run.</summary>
    [ScriptMember]
    public static MemoryCounters Read()
    {
        using var process = Process.GetCurrentProcess();
        var heapUsed = GC.GetTotalMemory(forceFullCollection: false);

        // The committed size of the heap is that of the last collection, so it can lag behind the used size.
        return new MemoryCounters(
            process.WorkingSet64, Math.Max(process.PrivateMemorySize64, process.WorkingSet64), heapUsed, Math.Max(GC.GetGCMemoryInfo().TotalCommittedBytes, heapUsed));
    }
}
