namespace Brennik;

/// <summary>Raises events with the text when the input field on its object changes and when its editing ends.</summary>
public sealed class UIEventBindInputField : UIEventBindValue<InputField, string>
{
    [Saved, EventName] internal string? valueChangedEventName;
    [Saved, EventName] internal string? endEditEventName;

    private protected override string? ValueEventName => valueChangedEventName;

    private Signal? EndEditSignal => FindEvent(endEditEventName);

    private protected override WidgetEvent<string> ValueChangedOf(InputField inputField) => inputField.ValueChanged;

    protected override void OnEnable()
    {
        base.OnEnable();
        Control.OrNull()?.EndEdit.Add(OnEndEdit);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Control.OrNull()?.EndEdit.Remove(OnEndEdit);
    }

    private void OnEndEdit(string text) => EndEditSignal?.Invoke(text);
}
