namespace Brennik;

/// <summary>Raises an event with the new state when the toggle on its object changes.</summary>
public sealed class UIEventBindToggle : UIEventBindValue<Toggle, bool>
{
    [Saved, EventName] internal string? eventName;

    private protected override string? ValueEventName => eventName;

    private protected override WidgetEvent<bool> ValueChangedOf(Toggle toggle) => toggle.ValueChanged;
}
