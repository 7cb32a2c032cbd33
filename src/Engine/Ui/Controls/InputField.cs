using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>An editable text field.</summary>
[ScriptType("Engine.UI.InputField")]
public partial class InputField : Selectable, ISubmitHandler, IUpdateSelectedHandler, IDragHandler, IInitializePotentialDragHandler
{
    // The field is serialized directly, so that instantiating a prefab raises no change event.
    [Saved("text")]
    private string content = "";

    private string contentBefore = "";
    private TextInput? textInput;
    private bool isLosingSelection;
    private bool isSecret;

    /// <summary>
    /// The frame in which a script began the editing ahead of the UI events. The key that made it do so must not also be typed. The event system
    /// can't tell, since a field that has ended its editing, such as that of a chat, is still selected.
    /// </summary>
    private long scriptedFrame = -1;

    /// <summary>Shows the text.</summary>
    [Saved("textComponent"), ScriptMember]
    public Text? TextComponent { get; set => Set(ref field, value); }

    /// <summary>Visible while the field is empty.</summary>
    [Saved("placeholder"), ScriptMember]
    public Graphic? Placeholder { get; set => Set(ref field, value); }

    /// <summary>The most UTF-16 units that fit; 0 for no limit.</summary>
    [Saved("characterLimit"), ScriptMember]
    public int CharacterLimit { get; set; }

    /// <summary>Shows dots in place of the characters.</summary>
    [Saved("isPassword"), ScriptMember]
    public bool IsPassword { get; set => Set(ref field, value); }

    /// <summary>Whether the enter key begins a new line instead of ending the editing.</summary>
    [Saved("multiLine"), ScriptMember]
    public bool MultiLine { get; set; }

    [Saved("selectionColor"), ScriptMember]
    public Color SelectionColor { get; set; } = new(0.35f, 0.6f, 1f, 0.4f);

    /// <summary>Raised on every change, also from code, with the new text.</summary>
    [Saved("valueChanged"), ScriptMember]
    public WidgetEvent<string> ValueChanged { get; private set; } = new();

    /// <summary>Raised with the text when editing ends.</summary>
    [Saved("endEdit"), ScriptMember]
    public WidgetEvent<string> EndEdit { get; private set; } = new();

    /// <summary>Raised before <see cref="EndEdit"/>, for components that correct the text.</summary>
    public event Action? EditEnding;

    /// <summary>Filters each typed character, given the text so far and the caret index. Returns the character to insert; an empty string, '\0' in C#, rejects it.</summary>
    [ScriptMember]
    public Func<string, int, char, char>? Validate { get; set; }

    [ScriptMember("text"), AllowNull]
    public string Content
    {
        get => content;
        set => SetContent(value ?? "", notify: true);
    }

    /// <summary>Whether the field is being edited and receives typed text.</summary>
    [ScriptMember]
    public bool IsFocused => textInput is not null;

    /// <summary>Sets the text without raising <see cref="ValueChanged"/>.</summary>
    [ScriptMember]
    public void SetTextWithoutNotify(string? text) => SetContent(text ?? "", notify: false);

    /// <summary>Begins editing. A listener of <see cref="EndEdit"/> may call it to keep the focus, unless the selection is moving elsewhere.</summary>
    [ScriptMember]
    public void Activate()
    {
        if (!IsActiveAndEnabled || !IsInteractable || isLosingSelection)
            return;
        Select();
        BeginEditing();
    }

    /// <summary>Ends editing and raises <see cref="EndEdit"/>.</summary>
    [ScriptMember]
    public void Deactivate()
    {
        if (textInput is null)
            return;
        textInput.End();
        textInput = null;
        // After a line of chat, Space and the arrow keys belong to the game again.
        if (EventSystem.Current != null && EventSystem.Current.Selected == GameObject)
            EventSystem.Current.HasKeys = false;
        anchor = caret;
        UpdateLabel();
        EditEnding.Raise();
        EndEdit.Invoke(content);
    }

    public override void OnSelect(BaseEventData data)
    {
        base.OnSelect(data);
        BeginEditing();
    }

    public override void OnDeselect(BaseEventData data)
    {
        base.OnDeselect(data);
        isLosingSelection = true;
        TypeEvents(EventSystem.DispatchedCount);
        Deactivate();
        isLosingSelection = false;
    }

    [ScriptMember]
    public virtual void OnSubmit(BaseEventData data) => BeginEditing();

    protected override void OnEnable()
    {
        base.OnEnable();
        UpdateLabel();
    }

    protected override void OnRectChanged()
    {
        base.OnRectChanged();
        UpdateLabel();
    }

    protected override void OnDisable()
    {
        Deactivate();
        base.OnDisable();
    }

    // A pooled window must not hand on a password, even if a script has shown it in clear. Other texts last like all values.
    protected override void OnFreed()
    {
        if (isSecret)
            SetTextWithoutNotify("");
    }

    private void BeginEditing()
    {
        if (IsFocused || !IsActiveAndEnabled || !IsInteractable)
            return;
        textInput = TextInput.Begin();
        EventSystem.Current.OrNull()?.HasKeys = true;
        contentBefore = content;
        nextEvent = EventSystem.DispatchedCount;
        scriptedFrame = nextEvent == 0 ? Time.FrameCount : -1;
        (anchor, caret) = clickedIndex is { } index ? (index, index) : (0, content.Length);
        UpdateLabel();
    }

    private void Set<T>(ref T field, T value)
    {
        field = value;
        UpdateLabel();
    }

    private void SetContent(string text, bool notify)
    {
        if (!MultiLine && text.AsSpan().ContainsAny('\r', '\n'))
            text = text.Replace("\r", "").Replace('\n', ' ');
        if (CharacterLimit > 0 && text.Length > CharacterLimit)
            text = text[..GraphemeClusters.StartBefore(text, CharacterLimit + 1)];
        if (text == content)
            return;
        content = text;
        caret = Math.Min(caret, text.Length);
        anchor = Math.Min(anchor, text.Length);
        UpdateLabel();
        if (notify)
            ValueChanged.Invoke(content);
    }
}
