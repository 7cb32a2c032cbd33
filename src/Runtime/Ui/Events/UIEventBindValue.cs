namespace Brennik;

/// <summary>The base of event binds that forward the value changes of the control on their object while they are enabled.</summary>
/// <typeparam name="TControl">The type of the control.</typeparam>
/// <typeparam name="TValue">The type of its value, which becomes the event's argument.</typeparam>
public abstract class UIEventBindValue<TControl, TValue> : UIEventBind
    where TControl : Selectable
    where TValue : notnull
{

    private protected TControl? Control { get; private set; }

    private protected abstract string? ValueEventName { get; }

    private Signal? ValueChangedSignal => FindEvent(ValueEventName);

    private protected abstract WidgetEvent<TValue> ValueChangedOf(TControl control);

    protected override void OnCreate()
    {
        base.OnCreate();
        Control = GetComponent<TControl>();
    }

    protected override void OnEnable()
    {
        if (Control != null)
            ValueChangedOf(Control).Add(OnValueChanged);
    }

    protected override void OnDisable()
    {
        if (Control != null)
            ValueChangedOf(Control).Remove(OnValueChanged);
    }

    private void OnValueChanged(TValue value) => ValueChangedSignal?.Invoke(value);
}
