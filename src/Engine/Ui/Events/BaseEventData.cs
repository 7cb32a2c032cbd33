namespace Engine;

/// <summary>What comes with every event of the UI.</summary>
[ScriptType("Engine.EventSystems.BaseEventData")]
public class BaseEventData
{
    [ScriptMember]
    public BaseEventData()
    {
    }

    /// <summary>The object that the keyboard works on.</summary>
    [ScriptMember]
    public GameObject? SelectedObject => EventSystem.Current is { } system && system != null ? system.Selected : null;

    /// <summary>Set by whoever has dealt with the event, for others to see.</summary>
    [ScriptMember]
    public bool IsUsed { get; set; }
}
