namespace Brennik;

/// <summary>Lets scripts listen to toggles.</summary>
public static class ToggleExtensions
{
    [ScriptMember] public static void AddValueChangedListener(this Toggle toggle, Action<bool>? call) => toggle.ValueChanged.Add(call);

    /// <summary>Makes this the only listener added at run time. It is called only when the toggle is switched on, and never re-entrantly. Without one there is none.</summary>
    [ScriptMember]
    public static void AddClickListener(this Toggle toggle, Action<bool>? call)
    {
        var isCalling = false;
        toggle.ValueChanged.RemoveAll();
        if (call is null)
            return;
        toggle.ValueChanged.Add(isOn =>
        {
            if (isCalling)
                return;
            isCalling = true;
            try
            {
                if (isOn)
                    call(true);
            }
            finally
            {
                isCalling = false;
            }
        });
    }

    /// <summary>Takes the listeners off the click handler beside the toggle.</summary>
    [ScriptMember] public static void RemoveListeners(this Toggle toggle) => toggle.GetComponent<ToggleClickHandler>().OrNull()?.RemoveAllListeners();
}
