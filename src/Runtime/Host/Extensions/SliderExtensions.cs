namespace Brennik;

/// <summary>Lets scripts listen to sliders and tween their value.</summary>
public static class SliderExtensions
{
    [ScriptMember] public static void AddValueChangedListener(this Slider slider, Action<float>? call) => slider.ValueChanged.Add(call);

    /// <param name="slider">Moved at a steady speed.</param>
    /// <param name="from">Where it begins, unless it begins where it is.</param>
    /// <param name="to">Where it ends.</param>
    /// <param name="duration">Seconds.</param>
    /// <param name="complete">Called at the end.</param>
    /// <param name="fromNow">Starts from the current value.</param>
    [ScriptMember]
    public static Tween DoValueLiner(this Slider slider, float from, float to, float duration, Action? complete = null, bool fromNow = false) =>
        Tweens.Run((float value) => slider.Value = value, fromNow ? slider.Value : from, to, duration, slider)
            .SetOutlivesOwner().SetEase(Ease.Linear).SetUiTime().OnComplete(complete);
}
