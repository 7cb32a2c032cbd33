using System.Collections.Concurrent;

namespace Engine;

/// <summary>Allocates small ids for draw sort keys; an id is reused once its owner has been garbage collected.</summary>
internal sealed class SortIds
{
    private readonly ConcurrentBag<int> free = [];
    private int next;

    /// <summary>How many owners have not been collected.</summary>
    public int Count => next - free.Count;

    public int Take() => free.TryTake(out var id) ? id : Interlocked.Increment(ref next) - 1;

    public void Return(int id) => free.Add(id);
}
