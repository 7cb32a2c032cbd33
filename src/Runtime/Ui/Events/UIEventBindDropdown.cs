namespace Brennik;

/// <summary>Raises an event with the new index when the dropdown on its object changes.</summary>
public sealed class UIEventBindDropdown : UIEventBindValue<Dropdown, int>
{
    [Saved, EventName] internal string? valueChangedEventName;

    private protected override string? ValueEventName => valueChangedEventName;

    private protected override WidgetEvent<int> ValueChangedOf(Dropdown dropdown) => dropdown.ValueChanged;
}
