namespace Engine;

/// <summary>Lets at most one of its toggles be on.</summary>
[ScriptType("Engine.UI.ToggleGroup")]
public class ToggleGroup : UiBehaviour
{
    private readonly List<Toggle> toggles = [];

    /// <summary>Whether the user may switch the last one off.</summary>
    [Saved("allowSwitchOff"), ScriptMember]
    public bool AllowSwitchOff { get; set; }

    /// <summary>The toggle that was last switched on, even if it was inactive then.</summary>
    internal Toggle? LastChosen { get; set; }

    [ScriptMember]
    public bool AnyTogglesOn() => FirstOn() != null;

    /// <summary>The toggle that is on, or null.</summary>
    [ScriptMember]
    public Toggle? FirstOn() => toggles.Find(static toggle => toggle.IsOn);

    [ScriptMember]
    public void SwitchAllOff()
    {
        var allowed = AllowSwitchOff;
        AllowSwitchOff = true;
        foreach (var toggle in toggles.ToArray())
            toggle.IsOn = false;
        AllowSwitchOff = allowed;
    }

    internal void Register(Toggle toggle)
    {
        if (toggles.Contains(toggle))
            return;
        toggles.Add(toggle);
        if (!toggle.IsOn)
            return;
        // Several may be on in a prefab, or after changes while they were inactive. The one chosen last wins, otherwise the first.
        if (ReferenceEquals(toggle, LastChosen))
            SwitchOthersOff(toggle, notify: true);
        else if (!ReferenceEquals(FirstOn(), toggle))
            toggle.IsOn = false;
    }

    internal void Unregister(Toggle toggle) => toggles.Remove(toggle);

    /// <summary>Switches every other toggle off, within the call that switched this one on.</summary>
    internal void SwitchOthersOff(Toggle on, bool notify)
    {
        for (var i = 0; i < toggles.Count; i++)
        {
            if (ReferenceEquals(toggles[i], on))
                continue;
            if (notify)
                toggles[i].IsOn = false;
            else
                toggles[i].SetIsOnWithoutNotify(false);
        }
    }
}
