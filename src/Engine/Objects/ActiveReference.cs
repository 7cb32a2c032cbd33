namespace Engine;

/// <summary>
/// Refers to an object for as long as it stays active. A pooled object is used again for something else, and whoever has followed it must
/// not follow it there. Culling doesn't end the reference.
/// </summary>
public readonly struct ActiveReference(Transform? target)
{
    private readonly Transform? target = target;
    private readonly int activation = target.OrNull()?.GameObject.Activation ?? 0;

    /// <summary>Null once the object was deactivated, even if it is active again.</summary>
    public Transform? Target => target != null && target.GameObject.IsInUse && target.GameObject.Activation == activation ? target : null;
}
