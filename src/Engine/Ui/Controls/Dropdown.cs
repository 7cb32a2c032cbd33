using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>Shows the chosen one of several options, and opens a list of all of them when it is clicked.</summary>
[ScriptType("Engine.UI.Dropdown")]
public partial class Dropdown : Selectable, IPointerClickHandler, ISubmitHandler, ICancelHandler, IScrollHandler
{
    // The field is serialized directly, so that instantiating a prefab raises no change event.
    [Saved("value")]
    private int value;

    /// <summary>
    /// An inactive child that is instantiated as the open list. It contains one <see cref="Toggle"/>, the row that is repeated for each
    /// option; the row's parent grows to hold all rows and may be the content of a <see cref="ScrollRect"/>.
    /// </summary>
    [Saved("template"), ScriptMember]
    public RectTransform? Template { get; set; }

    /// <summary>Shows the chosen option's text.</summary>
    [Saved("captionText"), ScriptMember]
    public Text? CaptionText { get; set; }

    [Saved("captionImage"), ScriptMember]
    public Image? CaptionImage { get; set; }

    /// <summary>The label inside the template's row.</summary>
    [Saved("itemText"), ScriptMember]
    public Text? ItemText { get; set; }

    [Saved("itemImage"), ScriptMember]
    public Image? ItemImage { get; set; }

    /// <summary>The options. After changing the list in place, call <see cref="RefreshShownValue"/>.</summary>
    [Saved("options"), ScriptMember, AllowNull]
    public List<DropdownOption> Options
    {
        get;
        set
        {
            field = value ?? [];
            if (IsRunning)
                RefreshShownValue();
        }
    } = [];

    /// <summary>Raised on every change, also from code, with the new index.</summary>
    [Saved("valueChanged"), ScriptMember]
    public WidgetEvent<int> ValueChanged { get; private set; } = new();

    /// <summary>The index of the chosen option. While there are no options, any index is kept for when they arrive.</summary>
    [ScriptMember]
    public int Value
    {
        get => ClampIndex(value);
        set => Set(value, notify: true);
    }

    /// <summary>Sets the index without raising <see cref="ValueChanged"/>.</summary>
    [ScriptMember]
    public void SetValueWithoutNotify(int index) => Set(index, notify: false);

    [ScriptMember]
    public void AddOptions(string[] texts)
    {
        Options.AddRange(texts.Select(static text => new DropdownOption(text)));
        RefreshShownValue();
    }

    /// <summary>Removes all options and resets the index to 0.</summary>
    [ScriptMember]
    public void ClearOptions()
    {
        Options.Clear();
        value = 0;
        RefreshShownValue();
    }

    /// <summary>Shows the chosen option in the caption.</summary>
    [ScriptMember]
    public void RefreshShownValue() => DropdownOption.Show(Options.Count > 0 ? Options[Value] : null, CaptionText, CaptionImage);

    [ScriptMember]
    public virtual void OnPointerClick(PointerEventData data)
    {
        if (data.Button == PointerButton.Left)
            Show();
    }

    [ScriptMember]
    public virtual void OnSubmit(BaseEventData data) => Show();

    [ScriptMember]
    public virtual void OnCancel(BaseEventData data) => Hide();

    // What lies behind an open list stands still.
    void IScrollHandler.OnScroll(PointerEventData data) => UiEvent.Scroll.SendUp(IsExpanded ? null : Transform.Parent.OrNull()?.GameObject, data);

    protected override void OnEnable()
    {
        base.OnEnable();
        Template.OrNull()?.GameObject.SetActive(false);
        RefreshShownValue();
    }

    protected override void OnDisable()
    {
        Hide();
        base.OnDisable();
    }

    private int ClampIndex(int index) => Math.Clamp(index, 0, Options.Count > 0 ? Options.Count - 1 : int.MaxValue);

    private void Set(int index, bool notify)
    {
        var hasChanged = ClampIndex(index) != Value;
        value = ClampIndex(index);
        if (!hasChanged)
            return;
        RefreshShownValue();
        if (notify)
            ValueChanged.Invoke(value);
    }
}
