using System.Numerics;
using Brennik;

/// <summary>
/// Scales a world-space label with its distance from the main camera, and sorts nearer labels above farther ones. The enabled
/// instances take turns, so that one distance is checked in each frame.
/// </summary>
[ScriptType]
public sealed class UIFollowDistance : Behaviour
{
    private const float SortingOrdersPerScale = 1000f;

    private static readonly AnimationCurve DefaultCurve = UIFollowDistanceAnimationCurve.CreateDefault();
    private static int totalCount;

    [Saved] private Transform? targetTransform;
    [Saved] private float minDistance;
    [Saved] private float maxDistance;
    [Saved] private UIFollowDistanceAnimationCurve? animationCurve;
    [Saved] private float fadeTime = 0.5f;

    private Vector3 lastTargetPos;
    private Vector3 lastCameraPos;
    private Canvas? canvas;
    private float targetScale;
    private float fadeTimeLeft;
    private int framesUntilCheck;

    /// <summary>Up to this distance the label has its full size.</summary>
    [ScriptMember] public float MinDistance { get => minDistance; set => SetDistance(ref minDistance, value); }

    /// <summary>Beyond this distance the label is hidden.</summary>
    [ScriptMember] public float MaxDistance { get => maxDistance; set => SetDistance(ref maxDistance, value); }

    [ScriptMember]
    public Transform? TargetTransform
    {
        get => targetTransform;
        set
        {
            targetTransform = value;
            if (value == null)
                return;
            lastTargetPos = value.Position;
            UpdateScale(imminently: true);
        }
    }

    /// <summary>Rescales the label if its target or the camera has moved.</summary>
    [ScriptMember]
    public void UpdateDistance()
    {
        var camera = Camera.Main;
        if (targetTransform == null || camera == null)
        {
            SetScaleAtOnce(1f);
        }
        else if (!targetTransform.Position.IsNear(lastTargetPos) || !camera.Transform.Position.IsNear(lastCameraPos))
        {
            (lastTargetPos, lastCameraPos) = (targetTransform.Position, camera.Transform.Position);
            UpdateScale(imminently: false);
        }
    }

    /// <summary>False while the target is behind the main camera.</summary>
    public bool IsVisible() =>
        targetTransform == null || Camera.Main is not { } camera
        || Vector3.Dot(camera.Transform.Position - targetTransform.Position, camera.Transform.Forward) <= 0f;

    protected override void OnStart() => canvas = GetComponent<Canvas>();

    protected override void OnEnable()
    {
        framesUntilCheck = ++totalCount;
        lastTargetPos = lastCameraPos = Vector3.Zero;
    }

    protected override void OnDisable()
    {
        totalCount--;
        fadeTimeLeft = 0f;
    }

    protected override void OnFrame()
    {
        if (--framesUntilCheck <= 0)
        {
            framesUntilCheck = totalCount;
            UpdateDistance();
        }
        if (fadeTimeLeft <= 0f)
            return;
        fadeTimeLeft -= Tweens.StepOf(Time.UiDeltaTime, fadeTime);
        Transform.LocalScale = Maths.Lerp(Transform.LocalScale, new Vector3(targetScale), 1f - fadeTimeLeft / fadeTime);
    }

    private void SetDistance(ref float field, float value)
    {
        if (EffectProperty.Set(ref field, value))
            UpdateScale(imminently: false);
    }

    private void UpdateScale(bool imminently)
    {
        if (targetTransform == null || Camera.Main is not { } camera)
            return;
        var distance = Vector3.Distance(targetTransform.Position, camera.Transform.Position);
        if (!IsVisible() || distance > maxDistance)
        {
            SetScaleAtOnce(0f);
        }
        else if (distance <= minDistance)
        {
            SetScaleAtOnce(1f);
        }
        else
        {
            var curve = animationCurve != null ? animationCurve.Curve : DefaultCurve;
            var scale = Maths.Clamp01(curve.Evaluate(Maths.InverseLerp(minDistance, maxDistance, distance)));
            if (imminently || targetScale == 0f || fadeTime <= 0f)
                SetScaleAtOnce(scale);
            else
                (targetScale, fadeTimeLeft) = (scale, fadeTimeLeft > 0f ? fadeTimeLeft : fadeTime);
        }
        // The order follows the target scale, since the visible one hasn't changed yet when a fade begins.
        if (canvas == null)
            return;
        canvas.OverrideSorting = true;
        var sortingOrderBegin = Transform.Parent.OrNull()?.GetComponent<Canvas>().OrNull()?.SortingOrder ?? 0;
        canvas.SortingOrder = sortingOrderBegin + Maths.ToInt(targetScale * SortingOrdersPerScale);
    }

    private void SetScaleAtOnce(float scale)
    {
        (targetScale, fadeTimeLeft) = (scale, 0f);
        if (!Transform.LocalScale.Equals(new Vector3(scale)))
            Transform.LocalScale = new Vector3(scale);
    }
}
