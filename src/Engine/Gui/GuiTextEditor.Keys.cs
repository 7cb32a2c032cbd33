/*
 * Applies one key press to the focused field. EditFocused calls Press, which moves the caret or
 * returns an edited string, after it has laid out the same text in the generator that the line
 * lookups here read. The caret and anchor are the two ends of the selection and are equal when
 * nothing is selected. Edits go through Replace, which ends in MoveTo.
 */
using System.Numerics;

namespace Engine;

// Keyboard editing.
internal sealed partial class GuiTextEditor
{
    private int SelectionStart => Math.Min(caret, anchor);

    private int SelectionEnd => Math.Max(caret, anchor);

    private string Press(string text, in GuiEvent key, bool isMultiline)
    {
        var previous = GraphemeClusters.StartBefore(text, caret);
        var next = caret < text.Length ? caret + GraphemeClusters.LengthAt(text, caret, text.Length) : caret;
        var hasSelection = caret != anchor;
        switch (key.Key)
        {
            case Key.Backspace or Key.Delete:
                // Without a selection, the neighbouring grapheme cluster is selected first, so
                // that Replace removes it whole. In "ab" with the caret at 1, Delete puts the
                // anchor at 2 and "a" remains.
                if (!hasSelection)
                    anchor = key.Key == Key.Backspace ? previous : next;
                return Replace(text, "", isMultiline);
            case Key.Left:
                MoveTo(hasSelection && !key.Shift ? SelectionStart : previous, key.Shift);
                break;
            case Key.Right:
                MoveTo(hasSelection && !key.Shift ? SelectionEnd : next, key.Shift);
                break;
            case Key.Up or Key.Down when isMultiline:
                var from = CaretRect(caret);
                // Aims one line height above or below the caret's centre. IndexAt stops at the
                // first and last line.
                MoveTo(IndexAt(from.Center + new Vector2(0f, key.Key == Key.Up ? -from.Height : from.Height)), key.Shift);
                break;
            case Key.Home:
                MoveTo(generator.Lines[generator.LineOf(caret)].Start, key.Shift);
                break;
            case Key.End:
                MoveTo(LineEnd(generator.LineOf(caret)), key.Shift);
                break;
            case Key.Return or Key.KeypadEnter when isMultiline:
                return Replace(text, "\n", isMultiline);
            case Key.Escape:
                context.FocusId = 0;
                break;
            case Key.A when key.Control:
                anchor = 0;
                MoveTo(text.Length, extendSelection: true);
                break;
            case Key.C or Key.X when key.Control && hasSelection:
                Clipboard.Text = text[SelectionStart..SelectionEnd];
                return key.Key == Key.X ? Replace(text, "", isMultiline) : text;
            case Key.V when key.Control:
                return Replace(text, Clipboard.Text, isMultiline);
        }
        return text;
    }

    /// <summary>Replaces the selection and puts the caret after the new characters.</summary>
    private string Replace(string text, string inserted, bool isMultiline)
    {
        // Must come before the length is used below: "a\r\nb" turns into three characters, so the
        // caret advances by three and not four.
        inserted = inserted.ReplaceLineEndings(isMultiline ? "\n" : " ");
        var result = string.Concat(text.AsSpan(0, SelectionStart), inserted, text.AsSpan(SelectionEnd));
        MoveTo(SelectionStart + inserted.Length, extendSelection: false);
        return result;
    }

    private void MoveTo(int index, bool extendSelection)
    {
        caret = index;
        if (!extendSelection)
            anchor = index;
        // Restarts the blink, so the caret is visible right after it moves.
        lastEditTime = Time.RealNow;
    }
}
