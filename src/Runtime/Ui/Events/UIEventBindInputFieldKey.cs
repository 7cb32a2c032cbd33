namespace Brennik;

/// <summary>Raises events when keys are released while the input field on its object is being edited.</summary>
public sealed class UIEventBindInputFieldKey : UIEventBind
{
    [Saved] internal FocusKeyEvent[] keyEvents = [];

    private InputField? inputField;
    private bool wasFocused;

    protected override void OnCreate()
    {
        base.OnCreate();
        inputField = GetComponent<InputField>();
        foreach (var keyEvent in keyEvents)
        {
            if (FindEvent(keyEvent.eventName) is null)
                Log.Warning("Can not find event: " + keyEvent.eventName, this);
        }
    }

    protected override void OnFrame()
    {
        if (inputField == null)
            return;
        foreach (var keyEvent in keyEvents)
        {
            // The press of the enter key may open the field, and ends the editing, so its release says nothing.
            if (Input.WentDown(keyEvent.keyCode))
                keyEvent.isPressedInField = wasFocused;
            if (!Input.WentUp(keyEvent.keyCode))
                continue;
            if (keyEvent.isPressedInField)
                FindEvent(keyEvent.eventName)?.Invoke();
            keyEvent.isPressedInField = false;
        }
        wasFocused = inputField.IsFocused;
    }

    /// <summary>A key and the event that its release raises.</summary>
    [Saved]
    public sealed class FocusKeyEvent
    {
        [EventName] public string? eventName;
        public Key keyCode;
        internal bool isPressedInField;
    }
}
