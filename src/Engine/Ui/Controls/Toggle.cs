namespace Engine;

[ScriptType("Engine.UI.Toggle.Transition")]
public enum ToggleTransition { None = 0, Fade = 1 }

/// <summary>A check box; in a group at most one toggle is on.</summary>
[ScriptType("Engine.UI.Toggle")]
public class Toggle : Selectable, IPointerClickHandler, ISubmitHandler
{
    private const float FadeDuration = 0.1f; // seconds

    // The field is serialized directly, so that instantiating a prefab raises no change event.
    [Saved("isOn")]
    private bool isOn;

    [Saved("group")]
    private ToggleGroup? group;

    /// <summary>Raised on every change, also from code, with the new state.</summary>
    [Saved("valueChanged"), ScriptMember]
    public WidgetEvent<bool> ValueChanged { get; private set; } = new();

    /// <summary>The check mark, visible only while the toggle is on.</summary>
    [Saved("graphic"), ScriptMember]
    public Graphic? Graphic
    {
        get;
        set
        {
            field = value;
            UpdateCheckmark(instant: true);
        }
    }

    [Saved("toggleTransition"), ScriptMember]
    public ToggleTransition ToggleTransition { get; set; } = ToggleTransition.Fade;

    [ScriptMember]
    public bool IsOn
    {
        get => isOn;
        set => Set(value, notify: true);
    }

    [ScriptMember]
    public ToggleGroup? Group
    {
        get => group;
        set
        {
            if (ReferenceEquals(group, value))
                return;
            LeaveGroup();
            group = value;
            JoinGroup();
        }
    }

    /// <summary>Sets the state without raising <see cref="ValueChanged"/>.</summary>
    [ScriptMember]
    public void SetIsOnWithoutNotify(bool value) => Set(value, notify: false);

    [ScriptMember]
    public virtual void OnPointerClick(PointerEventData data)
    {
        if (data.Button == PointerButton.Left)
            Press();
    }

    [ScriptMember]
    public virtual void OnSubmit(BaseEventData data) => Press();

    protected override void OnEnable()
    {
        base.OnEnable();
        JoinGroup();
        UpdateCheckmark(instant: true);
    }

    protected override void OnDisable()
    {
        LeaveGroup();
        base.OnDisable();
    }

    private void Press()
    {
        if (IsActiveAndEnabled && IsInteractable)
            IsOn = !isOn;
    }

    private void Set(bool value, bool notify)
    {
        if (value && group != null)
            group.LastChosen = this;
        if (isOn == value)
            return;
        isOn = value;
        if (group != null && group.IsActiveAndEnabled && IsRunning)
        {
            if (isOn || (!group.AnyTogglesOn() && !group.AllowSwitchOff))
            {
                // The last one that is on stays on.
                var wasLast = !isOn;
                isOn = true;
                group.SwitchOthersOff(this, notify);
                if (wasLast)
                    return;
            }
        }
        UpdateCheckmark(instant: ToggleTransition == ToggleTransition.None);
        if (notify)
            ValueChanged.Invoke(isOn);
    }

    private void JoinGroup()
    {
        if (group != null && IsRunning)
            group.Register(this);
    }

    private void LeaveGroup() => group.OrNull()?.Unregister(this);

    private void UpdateCheckmark(bool instant)
    {
        if (Graphic != null && IsRunning)
            Graphic.FadeAlpha(isOn ? 1f : 0f, instant ? 0f : FadeDuration);
    }
}
