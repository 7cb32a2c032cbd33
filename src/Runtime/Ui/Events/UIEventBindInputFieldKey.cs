namespace Brennik;

/// <summary>Raises events when keys are released while the input field on its object is being edited.</summary>
public sealed class UIEventBindInputFieldKey : UIEventBind
{
    [Saved] internal FocusKeyEvent[] keyEvents = [];

    private InputField? inputField;

    protected override void OnCreate()
    {
        base.OnCreate();
        inputField = GetComponent<InputField>();
        foreach (var keyEvent in keyEvents)
        {
            keyEvent.eventSignal = FindEvent(keyEvent.eventName);
            if (keyEvent.eventSignal is null)
                Log.Warning("Can not find event: " + keyEvent.eventName, this);
        }
    }

    protected override void OnFrame()
    {
        if (inputField == null || !inputField.IsFocused)
            return;
        foreach (var keyEvent in keyEvents)
        {
            if (Input.WentUp(keyEvent.keyCode))
                keyEvent.eventSignal?.Invoke();
        }
    }

    /// <summary>A key and the event that its release raises.</summary>
    [Saved]
    public sealed class FocusKeyEvent
    {
        [EventName] public string? eventName;
        public Key keyCode;
        internal Signal? eventSignal;
    }
}
