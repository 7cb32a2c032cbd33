using System.Collections;
using System.Numerics;
using Brennik;

/// <summary>Shakes its object, usually a camera, up and down. It runs in unscaled time, so it is seen during a hit-stop.</summary>
[ScriptType, CallbackOrder(FrameOrder.CameraShake)]
public sealed class CameraShake : Behaviour
{
    [ScriptMember] public int numberOfShakes = 2;

    /// <summary>The amplitude in metres.</summary>
    [ScriptMember] public float distance = 0.05f;

    /// <summary>The average speed of an undecayed shake, in metres per second.</summary>
    [ScriptMember] public float speed = 0.5f;

    /// <summary>Seconds from <see cref="Shake()"/> to the first movement.</summary>
    [ScriptMember] public float delay = 0.2f;

    /// <summary>The fraction of its amplitude that each shake loses against the one before.</summary>
    [ScriptMember] public float decay;

    /// <summary>One shake goes up, back, down and back.</summary>
    private const float AmplitudesPerShake = 4f;

    private float elapsed;
    private Vector3 restPosition;
    private Vector3? shakenPosition;
    private Routine? rest;

    [ScriptMember] public bool IsShaking { get; private set; }

    /// <summary>Starts shaking, or starts over.</summary>
    [ScriptMember]
    public void Shake()
    {
        elapsed = 0f;
        IsShaking = true;
    }

    [ScriptMember]
    public void Shake(int numberOfShakes, float distance, float speed, float delay, float decay)
    {
        this.numberOfShakes = numberOfShakes;
        this.distance = distance;
        this.speed = speed;
        this.delay = delay;
        this.decay = decay;
        Shake();
    }

    [ScriptMember]
    public void CancelShake()
    {
        IsShaking = false;
        rest?.Stop();
        rest = null;
        RemoveOffset();
    }

    protected override void OnDisable() => CancelShake();

    protected override void OnLateFrame()
    {
        RemoveOffset();
        if (!IsShaking)
            return;
        elapsed += Time.UnscaledDeltaTime;
        var shakes = MathF.Max(elapsed - delay, 0f) * speed / (AmplitudesPerShake * distance);
        IsShaking = speed > 0f && distance > 0f && shakes < numberOfShakes;
        if (!IsShaking)
            return;
        var amplitude = distance * MathF.Pow(1f - Maths.Clamp01(decay), MathF.Floor(shakes));
        restPosition = Transform.LocalPosition;
        Transform.Position += Transform.Up * (amplitude * MathF.Sin(shakes * MathF.Tau));
        shakenPosition = Transform.LocalPosition;
        rest ??= StartRoutine(RestBetweenFrames());
    }

    // Scripts find and move the camera where it rests. All cameras below it have drawn by then.
    private IEnumerator RestBetweenFrames()
    {
        for (; IsShaking; RemoveOffset())
            yield return new WaitForEndOfFrame();
        rest = null;
    }

    /// <summary>Puts the object back until the next frame. If a rig or a script has placed it since, the offset is already gone.</summary>
    private void RemoveOffset()
    {
        if (shakenPosition is { } shaken && Transform.LocalPosition.IsNear(shaken))
            Transform.LocalPosition = restPosition;
        shakenPosition = null;
    }
}
