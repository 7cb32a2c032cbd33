namespace Brennik;

/// <summary>Sets a slider from a float variable: an initial value snaps, later changes can be animated.</summary>
[ScriptType]
public sealed class UIVariableBindSlider : UIVariableBind
{
    /// <summary>Slider units per second; 0 applies changes at once.</summary>
    [ScriptMember] public float tweenSpeed;

    [ScriptMember] public TweenType tweenType;

    [Saved, VariableName(UIVariableType.Float)] internal string? valueBind;
    [Saved] internal Slider? slider;

    private UIVariable? valueVariable;
    private float targetValue;
    private bool playingTween;

    /// <summary>The animation's own value. A slider of whole numbers would round each frame's step away.</summary>
    private float tweenValue;

    /// <summary>The directions in which the slider may move; a one-way slider wraps around, like an experience bar.</summary>
    public enum TweenType { IncreaseOnly = 0, DecreaseOnly = 1, DoubleWay = 2 }

    [ScriptMember] public float TweenSpeed { get => tweenSpeed; set => tweenSpeed = value; }

    public override void BindVariables()
    {
        if (Subscribe(ref valueVariable, valueBind, OnChanged, OnInitialized))
            OnInitialized();
    }

    public override void UnbindVariables() => Unsubscribe(ref valueVariable, OnChanged, OnInitialized);

    protected override void OnFrame()
    {
        if (!playingTween || tweenSpeed <= 0f || slider == null)
            return;
        // A one-way slider would wrap around for ever in pursuit of a value that it can't take.
        var target = slider.Constrain(targetValue);
        if (slider.Value != slider.Constrain(tweenValue))
            tweenValue = slider.Value;
        tweenValue = Maths.IsNear(slider.Value, target) ? target : Advance(tweenValue, target, slider.MinValue, slider.MaxValue);
        playingTween = tweenValue != target;
        slider.Value = tweenValue;
    }

    private float Advance(float value, float target, float min, float max)
    {
        var step = tweenSpeed * Time.UiDeltaTime;
        if (tweenType == TweenType.IncreaseOnly && target < value)
            return value + step >= max ? min : value + step;
        if (tweenType == TweenType.DecreaseOnly && target > value)
            return value - step <= min ? max : value - step;
        return step > MathF.Abs(target - value) ? target : value + MathF.CopySign(step, target - value);
    }

    private void OnInitialized() => Apply(animate: false);

    private void OnChanged() => Apply(animate: tweenSpeed > 0f);

    private void Apply(bool animate)
    {
        var target = Widget(ref slider);
        if (target == null || valueVariable is null)
            return;
        targetValue = valueVariable.GetFloat();
        playingTween = animate && !float.IsNaN(targetValue);
        if (!playingTween)
            target.Value = targetValue;
    }
}
