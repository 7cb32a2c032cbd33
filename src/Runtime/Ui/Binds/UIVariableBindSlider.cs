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

    /// <summary>The directions in which the slider may move; a one-way slider wraps around, like an experience bar.</summary>
    public enum TweenType { IncreaseOnly = 0, DecreaseOnly = 1, DoubleWay = 2 }

    [ScriptMember]
    public float TweenSpeed
    {
        get => tweenSpeed;
        set => tweenSpeed = value;
    }

    public override void BindVariables()
    {
        if (Subscribe(ref valueVariable, valueBind, OnChanged, OnInitialized))
            OnInitialized();
    }

    public override void UnbindVariables() => Unsubscribe(ref valueVariable, OnChanged, OnInitialized);

    protected override void OnFrame()
    {
        if (!playingTween || tweenSpeed <= 0f || slider == null || Maths.IsNear(slider.Value, targetValue))
            return;
        var step = tweenSpeed * Time.DeltaTime;
        var value = slider.Value;
        if (tweenType == TweenType.IncreaseOnly && targetValue < value)
        {
            slider.Value = value + step >= slider.MaxValue ? slider.MinValue : value + step;
        }
        else if (tweenType == TweenType.DecreaseOnly && targetValue > value)
        {
            slider.Value = value - step <= slider.MinValue ? slider.MaxValue : value - step;
        }
        else if (step > MathF.Abs(targetValue - value))
        {
            playingTween = false;
            slider.Value = targetValue;
        }
        else
        {
            slider.Value = value + MathF.CopySign(step, targetValue - value);
        }
    }

    private void OnInitialized() => Apply(animate: false);

    private void OnChanged() => Apply(animate: tweenSpeed > 0f);

    private void Apply(bool animate)
    {
        var target = Widget(ref slider);
        if (target == null || valueVariable is null)
            return;
        // A one-way slider would wrap around for ever in pursuit of a value outside its range.
        targetValue = MathF.Max(target.MinValue, MathF.Min(valueVariable.GetFloat(), target.MaxValue));
        playingTween = animate && !float.IsNaN(targetValue);
        if (!playingTween)
            target.Value = targetValue;
    }
}
