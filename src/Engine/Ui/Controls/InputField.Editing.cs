using System.Text;

namespace Engine;

// Keyboard editing.
public partial class InputField
{
    // The selection runs between the caret and the anchor.
    private int caret;
    private int anchor;

    /// <summary>Where this frame's input events that haven't been typed begin.</summary>
    private int nextEvent;

    private int SelectionStart => Math.Min(caret, anchor);

    private int SelectionEnd => Math.Max(caret, anchor);

    [ScriptMember]
    public virtual void OnUpdateSelected(BaseEventData data)
    {
        TypeEvents(Input.Events.Length);
        nextEvent = 0;
        if (!IsInteractable)
            Deactivate();
        ScrollWhileSelecting();
        PlaceInputMethod();
        Blink();
    }

    /// <summary>
    /// Types this frame's events up to a number of them. Those before a click or Tab must be typed before it moves the caret or the
    /// focus, since a long frame has many.
    /// </summary>
    private void TypeEvents(int end)
    {
        for (var i = scriptedFrame == Time.FrameCount ? end : nextEvent; i < end && IsFocused && IsInteractable; i++)
        {
            ref readonly var inputEvent = ref Input.Events[i];
            if (inputEvent.Kind == InputKind.Text)
                Insert(inputEvent.Text ?? "");
            else if (inputEvent.Kind is InputKind.Composition or InputKind.FocusLost)
                UpdateLabel();
            else if (inputEvent.Kind == InputKind.KeyDown && Composition.Length == 0)
                Press(inputEvent);
        }
        nextEvent = end;
    }

    private void Press(in InputEvent press)
    {
        var key = press.Key;
        var extendSelection = press.WithShift;
        switch (key)
        {
            case Key.Backspace:
                Erase(caret == anchor ? Before(caret) : caret);
                break;
            case Key.Delete:
                Erase(caret == anchor ? After(caret) : caret);
                break;
            case Key.Left:
                MoveTo(caret != anchor && !extendSelection ? SelectionStart : Before(caret), extendSelection);
                break;
            case Key.Right:
                MoveTo(caret != anchor && !extendSelection ? SelectionEnd : After(caret), extendSelection);
                break;
            case Key.Up when MultiLine:
                MoveTo(IndexInNeighborLine(-1), extendSelection);
                break;
            case Key.Down when MultiLine:
                MoveTo(IndexInNeighborLine(1), extendSelection);
                break;
            case Key.Home:
                MoveTo(MultiLine && caret > 0 ? content.LastIndexOf('\n', caret - 1) + 1 : 0, extendSelection);
                break;
            case Key.End:
                MoveTo(content.IndexOf('\n', caret) is >= 0 and var end ? end : content.Length, extendSelection);
                break;
            case Key.Return or Key.KeypadEnter when MultiLine:
                Insert("\n");
                break;
            case Key.Return or Key.KeypadEnter:
                Deactivate();
                break;
            case Key.Escape:
                Content = contentBefore;
                Deactivate();
                break;
            case Key.A when press.WithControl:
                anchor = 0;
                MoveTo(content.Length, extendSelection: true);
                break;
            case Key.C or Key.X when press.WithControl && caret != anchor && !IsPassword:
                Clipboard.Text = content[SelectionStart..SelectionEnd];
                if (key == Key.X)
                    Erase(caret);
                break;
            case Key.V when press.WithControl:
                Insert(Clipboard.Text);
                break;
        }
    }

    /// <summary>Replaces the selection with a string.</summary>
    private void Insert(string text)
    {
        var start = SelectionStart;
        var kept = content.Remove(start, SelectionEnd - start);
        var remaining = CharacterLimit > 0 ? CharacterLimit - kept.Length : int.MaxValue;
        var inserted = new StringBuilder();
        var clusterEnd = 0;
        for (var i = 0; i < text.Length && remaining > 0; i++)
        {
            var character = text[i];
            if (i == clusterEnd)
                clusterEnd += GraphemeClusters.LengthAt(text, i, text.Length);
            if (char.IsControl(character) && !(character == '\n' && MultiLine) && character != '\t')
                continue;
            // Never split an emoji at the character limit.
            if (clusterEnd - i > remaining)
                break;
            if (Validate is not null)
                character = Validate(kept.Insert(start, inserted.ToString()), start + inserted.Length, character);
            if (character == '\0')
                continue;
            inserted.Append(character);
            remaining--;
        }
        caret = anchor = start + inserted.Length;
        SetContent(kept.Insert(start, inserted.ToString()), notify: true);
        UpdateLabel();
    }

    /// <summary>Deletes the selection, or without one the range between the caret and another index.</summary>
    private void Erase(int other)
    {
        var (start, end) = caret == anchor ? (Math.Min(caret, other), Math.Max(caret, other)) : (SelectionStart, SelectionEnd);
        caret = anchor = start;
        SetContent(content.Remove(start, end - start), notify: true);
        UpdateLabel();
    }

    private void MoveTo(int index, bool extendSelection)
    {
        caret = Math.Clamp(index, 0, content.Length);
        if (!extendSelection)
            anchor = caret;
        UpdateLabel();
    }

    private int Before(int index) => GraphemeClusters.StartBefore(content, index);

    private int After(int index) => index < content.Length ? index + GraphemeClusters.LengthAt(content, index, content.Length) : index;
}
