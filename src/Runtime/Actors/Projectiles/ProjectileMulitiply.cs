using System.Numerics;
using Brennik;

/// <summary>Flies a volley of effects to the target. The first to arrive is the hit, the last completes it.</summary>
public sealed class ProjectileMulitiply : Projectile
{
    public ProjectileObject[]? projectileObjects = [];

    private PooledReference<Transform> target;
    private Vector3 targetPosition;
    private Action? hited;
    private Action? complete;

    /// <summary>While a volley is in flight, another is refused and completes at once.</summary>
    public override void Play(Vector3 sourceScale, Transform? target, int layer, Action? hited, Action? complete)
    {
        if (this.complete is not null)
        {
            complete.Raise();
            return;
        }
        this.target = new(target);
        this.hited = hited;
        this.complete = complete;
        targetPosition = target != null ? target.Position : Transform.Position;
        foreach (var projectile in projectileObjects ?? [])
            projectile.Play(sourceScale, Transform.Position, layer);
    }

    protected override void OnFrame()
    {
        if (complete is null)
            return;
        if (target.Target is { } current)
            targetPosition = current.Position;
        var (isFlying, hasHit) = (false, false);
        foreach (var projectile in projectileObjects ?? [])
        {
            projectile.Update(targetPosition);
            isFlying |= projectile.Playing;
            hasHit |= !projectile.Playing;
        }

        // Forgotten first, since a callback may launch the next volley.
        var (onHit, onComplete) = (hasHit ? hited : null, isFlying ? null : complete);
        hited = hasHit ? null : hited;
        complete = isFlying ? complete : null;
        onHit.Raise();
        onComplete.Raise();
    }

    protected override void OnFreed()
    {
        foreach (var projectile in projectileObjects ?? [])
            projectile.Stop();
    }
}
