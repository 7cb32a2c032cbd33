namespace Brennik;

/// <summary>Raises an event with the new value when the slider on its object changes.</summary>
public sealed class UIEventBindSlider : UIEventBindValue<Slider, float>
{
    [Saved, EventName] internal string? eventName;

    private protected override string? ValueEventName => eventName;

    private protected override WidgetEvent<float> ValueChangedOf(Slider slider) => slider.ValueChanged;
}
