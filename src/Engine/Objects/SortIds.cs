using System.Collections.Concurrent;

namespace Engine;

/// <summary>Small numbers for things that draws are grouped by; a number is used again once its owner was collected.</summary>
internal sealed class SortIds
{
    private readonly ConcurrentBag<int> free = [];
    private int next;

    public int Take() => free.TryTake(out var id) ? id : Interlocked.Increment(ref next) - 1;

    public void Return(int id) => free.Add(id);
}
