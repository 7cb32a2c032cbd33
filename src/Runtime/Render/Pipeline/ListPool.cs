namespace SrpEngine;

/// <summary>Pools lists for the render engine's per-frame code, so that steady frames allocate nothing. Main thread only.</summary>
public static class ListPool<T>
{
    private static readonly ObjectPool<List<T>> Lists = new(static list => list.Clear());

    public static List<T> Get() => Lists.Get();

    public static void Release(List<T> list) => Lists.Release(list);
}
