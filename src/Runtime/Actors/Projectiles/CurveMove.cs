using System.Numerics;

/// <summary>
/// Moves and scales its object along curves that run over the fraction of the move's time. What a pool takes back in between is at the end of
/// its way when it is next seen, and calls nobody back.
/// </summary>
[ScriptType]
public sealed class CurveMove : Behaviour
{
    public AnimationCurve? elasticX = Ramp();
    public AnimationCurve? elasticY = Ramp();
    public AnimationCurve? elasticZ = Ramp();
    public AnimationCurve? scale = Ramp();

    private Vector3 startPos;
    private Vector3 distanceUnit;
    private float elapseTime;
    private float totalTime;
    private Action? moveEndCallback;

    /// <param name="distance_unit">The local offset at which the curves have the value 1.</param>
    /// <param name="total_time">Seconds.</param>
    /// <param name="move_end_callback">Called at the end, but not after <see cref="StopMove"/>.</param>
    [ScriptMember]
    public void Move([Finite] Vector3 distance_unit, float total_time, Action? move_end_callback = null)
    {
        moveEndCallback = move_end_callback;
        startPos = Transform.LocalPosition;
        distanceUnit = distance_unit;
        totalTime = total_time;
        elapseTime = 0f;
    }

    [ScriptMember]
    public void MoveTo([Finite] Vector3 target_local_pos, float total_time, Action? move_end_callback = null) =>
        Move(target_local_pos - Transform.LocalPosition, total_time, move_end_callback);

    [ScriptMember] public bool IsMoveing() => totalTime > 0f;

    [ScriptMember] public void StopMove() => totalTime = 0f;

    protected override void OnFrame()
    {
        if (!IsMoveing())
            return;
        elapseTime += Time.DeltaTime;
        Place(elapseTime / totalTime);
        if (elapseTime < totalTime)
            return;
        elapseTime = totalTime = 0f;
        moveEndCallback.Raise();
    }

    protected override void OnFreed()
    {
        if (IsMoveing())
            Place(1f);
        StopMove();
    }

    private void Place(float fraction)
    {
        var progress = new Vector3(Sample(elasticX, fraction), Sample(elasticY, fraction), Sample(elasticZ, fraction));
        Transform.LocalPosition = startPos + distanceUnit * progress;
        Transform.LocalScale = new Vector3(Sample(scale, fraction));
    }

    private static AnimationCurve Ramp() => AnimationCurve.Linear(0f, 0f, 1f, 1f);

    private static float Sample(AnimationCurve? curve, float fraction) => curve?.Evaluate(fraction) ?? Maths.Clamp01(fraction);
}
