using System.Numerics;

namespace Brennik;

/// <summary>One flying effect of a <see cref="ProjectileMulitiply"/>. Its curves run over the fraction of the flight.</summary>
[Saved]
public sealed class ProjectileObject
{
    public EffectControl? effectPrefab;

    /// <summary>Seconds before the launch.</summary>
    public float delay;

    public float speedBase = 5f;
    public AnimationCurve? speedCurve = FlightPath.ConstantCurve();
    public float speedMultiplier = 5f;
    public AnimationCurve? moveXCurve = FlightPath.ConstantCurve();
    public float moveXMultiplier = 1f;
    public AnimationCurve? moveYCurve = FlightPath.ConstantCurve();
    public float moveYMultiplier = 1f;
    public Vector3 targetOffset;
    public EffectControl? hitEffect;

    private Vector3 sourceScale;
    private float delayTime;
    private int layer;

    /// <summary>An effect that finishes in flight goes back to the pool, and may then belong to somebody else.</summary>
    private PooledReference<EffectControl> effect;

    private FlightPath path;
    private bool started;

    public bool Playing { get; private set; }

    public void Play(Vector3 sourceScale, Vector3 position, int layer)
    {
        this.sourceScale = sourceScale;
        this.layer = layer;
        path = new FlightPath(position);
        delayTime = delay;
        Playing = true;
        started = false;
    }

    public void Update(Vector3 targetPosition)
    {
        if (!Playing)
            return;
        if (!started)
        {
            delayTime -= Time.DeltaTime;
            if (delayTime > 0f)
                return;
            Launch();
        }
        var goal = targetPosition + targetOffset;
        var fraction = path.Fraction(goal);
        var speed = speedBase + FlightPath.Scaled(speedCurve, speedMultiplier, fraction);
        if (!path.Advance(goal, speed * Time.DeltaTime))
        {
            Hit(goal);
        }
        else if (effect.Target is { } flying)
        {
            var sideways = FlightPath.Scaled(moveXCurve, moveXMultiplier, fraction);
            path.Place(flying.Transform, goal, sideways, FlightPath.Scaled(moveYCurve, moveYMultiplier, fraction));
        }
    }

    /// <summary>Ends the flight; the effect fades out and returns to the pool.</summary>
    internal void Stop()
    {
        Playing = false;
        effect.Target.OrNull()?.Stop();
        effect = default;
    }

    private void Launch()
    {
        started = true;
        var spawned = effectPrefab != null ? GameObjectPool.Instance.Spawn(effectPrefab) : null;
        effect = new(spawned);
        spawned.OrNull()?.PlayAndRelease();
    }

    private void Hit(Vector3 goal)
    {
        var flying = effect.Target;
        var rotation = flying != null ? flying.Transform.Rotation : Quaternion.Identity;
        flying.OrNull()?.Transform.Position = goal;
        Stop();
        if (hitEffect != null)
            PooledInstances.PlayEffect(hitEffect, goal, rotation, sourceScale, layer);
    }
}
