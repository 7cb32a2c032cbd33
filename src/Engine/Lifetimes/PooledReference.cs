namespace Engine;

/// <summary>
/// Refers to a component, or to an object by its transform, during the object's present use. A pool hands it out again for something else,
/// and whoever has followed it must not follow it there.
/// </summary>
public readonly struct PooledReference<T>(T? target) : IHandle where T : Component
{
    private readonly T? target = target.OrNull()?.GameObject.IsIdle == false ? target : null;
    private readonly int useCount = target.OrNull()?.GameObject.UseCount ?? 0;

    /// <summary>Null once a pool has taken the object back or it was destroyed. A hidden object is still in use.</summary>
    public T? Target => target != null && target.GameObject.UseCount == useCount ? target : null;
}
