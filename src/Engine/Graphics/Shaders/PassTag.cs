using System.Collections.Concurrent;

namespace Engine;

/// <summary>Numbers for the names of shader passes.</summary>
public static class PassTag
{
    private static readonly ConcurrentDictionary<string, int> Ids = new();
    private static int lastId = -1;

    public static int Id(string name) => Ids.GetOrAdd(name, static _ => Interlocked.Increment(ref lastId));
}
