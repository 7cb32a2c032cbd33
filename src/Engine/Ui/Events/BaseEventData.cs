namespace Engine;

/// <summary>The data common to all UI events.</summary>
[ScriptType("Engine.EventSystems.BaseEventData", MayBeNil = true)]
public class BaseEventData
{
    [ScriptMember]
    public BaseEventData()
    {
    }

    /// <summary>The object that has the keyboard focus.</summary>
    [ScriptMember]
    public GameObject? SelectedObject => EventSystem.Current.OrNull()?.Selected;

    /// <summary>Set by a handler that has consumed the event, so that later handlers can ignore it.</summary>
    [ScriptMember]
    public bool IsUsed { get; set; }
}
