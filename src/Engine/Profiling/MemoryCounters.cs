using System.Globalization;
using System.Text;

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

    /// <summary>Asks the operating system, which allocates a little.</summary>
    [ScriptMember]
    public static MemoryCounters Read()
    {
        // The Process class would read a file for each thread as well, which takes a millisecond.
        var pages = Encoding.ASCII.GetString(File.ReadAllBytes("/proc/self/statm")).Split(' ');
        var (workingSet, data) = (SizeOf(pages[1]), SizeOf(pages[5]));
        var heapUsed = GC.GetTotalMemory(forceFullCollection: false);

        // The committed size of the heap is that of the last collection, so it can lag behind the used size.
        return new MemoryCounters(workingSet, Math.Max(data, workingSet), heapUsed, Math.Max(GC.GetGCMemoryInfo().TotalCommittedBytes, heapUsed));
    }

    private static long SizeOf(string pages) => long.Parse(pages, CultureInfo.InvariantCulture) * Environment.SystemPageSize;
}
