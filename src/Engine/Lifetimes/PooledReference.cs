namespace Engine;

/// <summary>
/// Refers to a component, or to an object by its transform, during the object's present use. A pool hands it out again for something else,
/// and whoever has followed it must not follow it there, unless he is a part of the same object. A component that goes on after a callback
/// holds one of itself, since scripts may have given its object back to the pool there.
/// </summary>
public readonly struct PooledReference<T>(T? target) : IHandle where T : Component
{
    private readonly T? target = target.OrNull()?.GameObject.IsIdle == false ? target : null;

    private int UseNumber { get; init; } = target.OrNull()?.GameObject.UseNumber ?? 0;

    /// <summary>Null once a pool has taken the object back or it was destroyed. A hidden object is still in use.</summary>
    public T? Target => target != null && target.GameObject.UseNumber == UseNumber ? target : null;

    IHandle? IHandle.After(Transform used) =>
        UseFields.IsNear(target, used) ? this with { UseNumber = Target != null ? UseNumber : used.GameObject.UseNumber } : null;
}
