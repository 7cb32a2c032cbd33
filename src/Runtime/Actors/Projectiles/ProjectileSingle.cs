using System.Numerics;
using Brennik;

/// <summary>Flies its own object to the target and shows a hit effect there.</summary>
[ScriptType]
public sealed class ProjectileSingle : Projectile
{
    /// <summary>Metres per second at the launch.</summary>
    public float speed = 5f;

    public float acceleration = 10f;

    /// <summary>The sideways offset over the fraction of the flight.</summary>
    public AnimationCurve? moveXCurve = FlightPath.ConstantCurve();

    public float moveXMultiplier;

    /// <summary>The upward offset over the fraction of the flight.</summary>
    public AnimationCurve? moveYCurve = FlightPath.ConstantCurve();

    public float moveYMultiplier;
    public EffectControl? hitEffect;
    public bool hitEffectWithRotation = true;

    private Vector3 sourceScale;
    private PooledReference<Transform> target;
    private int layer;
    private Action? hited;
    private Action? complete;
    private FlightPath path;
    private float currentSpeed;
    private EffectControl? effect;
    private Vector3 targetPosition;

    public override void Play(Vector3 sourceScale, Transform? target, int layer, Action? hited, Action? complete)
    {
        this.sourceScale = sourceScale;
        this.target = new(target);
        this.layer = layer;
        this.hited = hited;
        this.complete = complete;
        path = new FlightPath(Transform.Position);
        targetPosition = target != null ? target.Position : Transform.Position;
        currentSpeed = speed;
        if (effect == null)
            return;
        effect.Reset();
        effect.Play();
    }

    /// <summary>One step of the flight, which lasts while a callback is pending.</summary>
    [ScriptMember]
    public void Update()
    {
        if (hited is null && complete is null)
            return;
        if (target.Target is { } current)
            targetPosition = current.Position;
        currentSpeed += acceleration * Time.DeltaTime;
        var fraction = path.Fraction(targetPosition);
        if (!path.Advance(targetPosition, currentSpeed * Time.DeltaTime))
        {
            Hit();
            return;
        }
        var sideways = FlightPath.Scaled(moveXCurve, moveXMultiplier, fraction);
        path.Place(Transform, targetPosition, sideways, FlightPath.Scaled(moveYCurve, moveYMultiplier, fraction));
    }

    protected override void OnCreate() => effect = GetComponent<EffectControl>();

    protected override void OnFrame() => Update();

    private void Hit()
    {
        var (onHit, onComplete) = (hited, complete);
        hited = complete = null;
        Transform.Position = targetPosition;
        Events.Try(ShowHitEffect);
        onHit.Raise();
        onComplete.Raise();
    }

    /// <summary>In a game the scripts show the effect; a test scene has no scripts.</summary>
    private void ShowHitEffect()
    {
        if (hitEffect == null)
            return;
        if (EventDispatcher.Instance != null)
            EventDispatcher.Instance.OnProjectileSingleEffect(hitEffect, targetPosition, Transform.Rotation, hitEffectWithRotation, sourceScale, layer);
        else if (GameRoot.Instance == null)
            PooledInstances.PlayEffect(hitEffect, targetPosition, hitEffectWithRotation ? Transform.Rotation : null, sourceScale, layer);
    }
}
