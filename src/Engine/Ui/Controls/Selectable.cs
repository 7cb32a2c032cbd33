namespace Engine;

/// <summary>The base class of controls: tracks hover, press and focus, and shows the resulting state.</summary>
[ScriptType("Engine.UI.Selectable")]
public partial class Selectable : UiBehaviour,
    IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler, ISelectHandler, IDeselectHandler
{
    private bool isPointerInside;
    private bool isPointerDown;
    private bool isSelected;
    private bool areGroupsInteractable = true;

    /// <summary>The control's own flag, ignoring canvas groups; see <see cref="IsInteractable"/>.</summary>
    [Saved("interactable"), ScriptMember]
    public bool Interactable
    {
        get;
        set
        {
            if (Change(ref field, value))
                ShowState(instant: false);
        }
    } = true;

    [Saved("transition"), ScriptMember]
    public Transition Transition
    {
        get;
        set
        {
            if (field == value)
                return;
            if (IsRunning)
                ClearTransition();
            field = value;
            ShowState(instant: true);
        }
    } = Transition.ColorTint;

    [Saved("colors"), ScriptMember]
    public StateColors Colors { get; set => SetLook(ref field, value); } = new();

    [Saved("sprites"), ScriptMember]
    public StateSprites Sprites { get; set => SetLook(ref field, value); }

    /// <summary>The graphic that shows the state; the one on the object unless another is set.</summary>
    [Saved("targetGraphic"), ScriptMember]
    public Graphic? TargetGraphic
    {
        get => field != null ? field : field = IsAttached ? GetComponent<Graphic>() : null;
        set => SetLook(ref field, value);
    }

    /// <summary>Whether the control accepts input, given its own flag and all enclosing canvas groups.</summary>
    [ScriptMember]
    public virtual bool IsInteractable => Interactable && areGroupsInteractable;

    // A control that was merely clicked doesn't react to the keyboard, so it isn't shown as focused either.
    [ScriptMember]
    public SelectionState CurrentState =>
        !IsInteractable ? SelectionState.Disabled
        : isPointerDown ? SelectionState.Pressed
        : isSelected && EventSystem.Current.OrNull()?.HasKeys == true ? SelectionState.Selected
        : isPointerInside ? SelectionState.Highlighted
        : SelectionState.Normal;

    private protected static bool HasKeyboardFocus => EventSystem.Current.OrNull()?.HasKeyboardFocus == true;

    /// <summary>Gives this control the keyboard focus.</summary>
    [ScriptMember]
    public virtual void Select() => EventSystem.Current.OrNull()?.Select(GameObject);

    [ScriptMember]
    public virtual void OnPointerEnter(PointerEventData data) => SetFlag(ref isPointerInside, true);

    [ScriptMember]
    public virtual void OnPointerExit(PointerEventData data) => SetFlag(ref isPointerInside, false);

    [ScriptMember]
    public virtual void OnPointerDown(PointerEventData data)
    {
        if (data.Button != PointerButton.Left)
            return;
        if (IsInteractable && IsActiveAndEnabled)
            Select();
        SetFlag(ref isPointerDown, true);
    }

    [ScriptMember]
    public virtual void OnPointerUp(PointerEventData data)
    {
        if (data.Button == PointerButton.Left)
            SetFlag(ref isPointerDown, false);
    }

    [ScriptMember]
    public virtual void OnSelect(BaseEventData data) => SetFlag(ref isSelected, true);

    [ScriptMember]
    public virtual void OnDeselect(BaseEventData data) => SetFlag(ref isSelected, false);

    /// <summary>Applies the visual transition to a state.</summary>
    /// <param name="state">The state to show.</param>
    /// <param name="instant">True skips the fade.</param>
    protected virtual void DoStateTransition(SelectionState state, bool instant)
    {
        var target = TargetGraphic;
        switch (Transition)
        {
            case Transition.ColorTint when target != null:
                target.FadeTint(Colors.Of(state), instant ? 0f : Colors.FadeDuration);
                break;
            case Transition.SpriteSwap when target is Image image && image != null:
                image.OverrideSprite = Sprites.Of(state);
                break;
            case Transition.Animation:
                StateTriggers.Set(GetComponent<Animator>(), state);
                break;
        }
    }

    /// <summary>Called when the control stays selected but gains or loses the keyboard focus.</summary>
    internal void OnKeyboardFocusChanged() => ShowState(instant: false);

    protected override void OnEnable()
    {
        JoinNavigation();
        areGroupsInteractable = CanvasGroup.IsInteractable(Transform);
        isSelected = ReferenceEquals(EventSystem.Current.OrNull()?.Selected, GameObject);
        ShowState(instant: true);
    }

    protected override void OnDisable()
    {
        LeaveNavigation();
        isPointerInside = isPointerDown = isSelected = false;
        ClearTransition();
    }

    protected override void OnCanvasGroupChanged()
    {
        var allowed = CanvasGroup.IsInteractable(Transform);
        if (allowed == areGroupsInteractable)
            return;
        areGroupsInteractable = allowed;
        ShowState(instant: true);
    }

    protected override void OnParentChanged()
    {
        if (IsRunning)
            OnCanvasGroupChanged();
    }

    private void SetFlag(ref bool flag, bool value)
    {
        if (flag == value)
            return;
        flag = value;
        ShowState(instant: false);
    }

    private void SetLook<T>(ref T field, T value)
    {
        field = value;
        ShowState(instant: true);
    }

    private void ShowState(bool instant)
    {
        if (IsRunning)
            DoStateTransition(CurrentState, instant);
    }

    private void ClearTransition()
    {
        var target = TargetGraphic;
        if (target == null)
            return;
        if (Transition == Transition.ColorTint)
            target.FadeTint(Color.White, 0f);
        else if (Transition == Transition.SpriteSwap && target is Image image)
            image.OverrideSprite = null;
    }
}
