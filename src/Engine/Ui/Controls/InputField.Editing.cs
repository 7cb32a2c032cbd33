namespace Engine;

// What the keys do.
public partial class InputField
{
    // The selected text lies between the two.
    private int caret;
    private int anchor;

    private int SelectionStart => Math.Min(caret, anchor);

    private int SelectionEnd => Math.Max(caret, anchor);

    [ScriptMember]
    public virtual void OnUpdateSelected(BaseEventData data)
    {
        foreach (ref readonly var happened in Input.Events)
        {
            if (!IsFocused)
                return;
            if (happened.Kind == InputKind.Text)
                Write(happened.Text ?? "");
            else if (happened.Kind == InputKind.Composition)
                MarkShown();
            else if (happened.Kind == InputKind.KeyDown && Input.Composition.Length == 0)
                Press(happened.Key);
        }
        Blink();
    }

    private void Press(Key key)
    {
        var selects = Input.IsShiftDown;
        switch (key)
        {
            case Key.Backspace:
                Erase(caret == anchor ? Before(caret) : caret);
                break;
            case Key.Delete:
                Erase(caret == anchor ? After(caret) : caret);
                break;
            case Key.Left:
                MoveTo(caret != anchor && !selects ? SelectionStart : Before(caret), selects);
                break;
            case Key.Right:
                MoveTo(caret != anchor && !selects ? SelectionEnd : After(caret), selects);
                break;
            case Key.Up when MultiLine:
                MoveTo(NeighbourLine(-1), selects);
                break;
            case Key.Down when MultiLine:
                MoveTo(NeighbourLine(1), selects);
                break;
            case Key.Home:
                MoveTo(MultiLine && caret > 0 ? content.LastIndexOf('\n', caret - 1) + 1 : 0, selects);
                break;
            case Key.End:
                MoveTo(content.IndexOf('\n', caret) is >= 0 and var end ? end : content.Length, selects);
                break;
            case Key.Return or Key.KeypadEnter when MultiLine:
                Write("\n");
                break;
            case Key.Return or Key.KeypadEnter:
                Deactivate();
                break;
            case Key.Escape:
                Content = contentBefore;
                Deactivate();
                break;
            case Key.A when Input.IsControlDown:
                anchor = 0;
                MoveTo(content.Length, selects: true);
                break;
            case Key.C or Key.X when Input.IsControlDown && caret != anchor && !IsPassword:
                Clipboard.Text = content[SelectionStart..SelectionEnd];
                if (key == Key.X)
                    Erase(caret);
                break;
            case Key.V when Input.IsControlDown:
                Write(Clipboard.Text);
                break;
        }
    }

    /// <summary>Puts text in the place of the selection.</summary>
    private void Write(string text)
    {
        var (start, end) = (SelectionStart, SelectionEnd);
        var kept = content.Remove(start, end - start);
        var room = CharacterLimit > 0 ? CharacterLimit - kept.Length : int.MaxValue;
        var place = start;
        for (var i = 0; i < text.Length && room > 0; i++)
        {
            var character = text[i];
            if (char.IsControl(character) && !(character == '\n' && MultiLine) && character != '\t')
                continue;
            // Half a character is none.
            if (char.IsHighSurrogate(character) && room < 2)
                break;
            if (Validate is not null)
                character = Validate(kept, place, character);
            if (character == '\0')
                continue;
            kept = kept.Insert(place++, character.ToString());
            room--;
        }
        caret = anchor = place;
        SetContent(kept, tells: true);
        MarkShown();
    }

    /// <summary>Removes the selection, or what lies between the caret and another place.</summary>
    private void Erase(int other)
    {
        var (start, end) = caret == anchor ? (Math.Min(caret, other), Math.Max(caret, other)) : (SelectionStart, SelectionEnd);
        caret = anchor = start;
        SetContent(content.Remove(start, end - start), tells: true);
        MarkShown();
    }

    private void MoveTo(int index, bool selects)
    {
        caret = Math.Clamp(index, 0, content.Length);
        if (!selects)
            anchor = caret;
        MarkShown();
    }

    private int Before(int index) => Math.Max(index - (index > 1 && char.IsLowSurrogate(content[index - 1]) ? 2 : 1), 0);

    private int After(int index) => Math.Min(index + (index < content.Length && char.IsHighSurrogate(content[index]) ? 2 : 1), content.Length);
}
