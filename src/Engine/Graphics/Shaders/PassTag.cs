using System.Collections.Concurrent;

namespace Engine;

/// <summary>Interns the names of shader passes as integers.</summary>
public static class PassTag
{
    private static readonly ConcurrentDictionary<string, int> Ids = new();
    private static int lastId = -1;

    public static int Id(string name) => Ids.GetOrAdd(name, static _ => Interlocked.Increment(ref lastId));
}
