using Brennik;

/// <summary>A dropdown that reports when its list opens and closes, and switches objects such as its arrow to match.</summary>
[ScriptType]
public sealed class DropdownEx : Dropdown
{
    /// <summary>Active only while the list is open.</summary>
    [ScriptMember] public GameObject[]? activeGameObject;

    /// <summary>Active only while the list is closed.</summary>
    [ScriptMember] public GameObject[]? inactiveGameObject;

    [ScriptMember] public Action<bool>? OnShowStatusChange;

    [ScriptMember]
    public bool ListShowStatus
    {
        get;
        set
        {
            if (field == value)
                return;
            OnShowStatusChange.Raise(value);
            ShowGameObject(value);
            field = value;
        }
    }

    [ScriptMember]
    public void ShowGameObject(bool value)
    {
        foreach (var shown in activeGameObject.AsSpan())
            shown.OrNull()?.SetActive(value);
        foreach (var hidden in inactiveGameObject.AsSpan())
            hidden.OrNull()?.SetActive(!value);
    }

    [ScriptMember] public void AddListChangeListener(Action<bool>? func) => OnShowStatusChange += func;

    [ScriptMember] public void RemoveListChangeListener(Action<bool>? func) => OnShowStatusChange -= func;

    protected override GameObject CreateDropdownList(GameObject template)
    {
        var list = base.CreateDropdownList(template);
        ListShowStatus = true;
        return list;
    }

    protected override void DestroyDropdownList(GameObject dropdownList)
    {
        ListShowStatus = false;
        base.DestroyDropdownList(dropdownList);
    }
}
