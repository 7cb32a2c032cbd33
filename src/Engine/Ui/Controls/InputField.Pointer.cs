using System.Numerics;

namespace Engine;

// Placing the caret and selecting with the pointer.
public partial class InputField
{
    private const float ScrollInterval = 0.04f; // seconds for a character or line, while the pointer is held beyond the edge

    /// <summary>Where the click that begins the editing puts the caret.</summary>
    private int? clickedIndex;

    private PointerEventData? selecting;
    private float nextScroll;

    public override void OnPointerDown(PointerEventData data)
    {
        if (data.Button != PointerButton.Left)
        {
            base.OnPointerDown(data);
            return;
        }
        TypeEvents(EventSystem.DispatchedCount);
        // Found first, since the editing may scroll the text.
        clickedIndex = IndexAt(data);
        textInput?.EndComposition();
        var wasFocused = IsFocused;
        base.OnPointerDown(data);
        // A field stays selected when its editing ends, so a second click brings no select event.
        BeginEditing();
        if (wasFocused)
            MoveTo(clickedIndex.Value, extendSelection: Input.IsShiftDown);
        clickedIndex = null;
    }

    [ScriptMember]
    public virtual void OnInitializePotentialDrag(PointerEventData data) => data.UseDragThreshold = false;

    [ScriptMember]
    public virtual void OnDrag(PointerEventData data)
    {
        if (!IsFocused || data.Button != PointerButton.Left)
            return;
        selecting = data;
        MoveTo(IndexAt(data), extendSelection: true);
    }

    /// <summary>Goes on selecting while the pointer rests beyond the text's edge.</summary>
    private void ScrollWhileSelecting()
    {
        if (selecting is not { IsDragging: true } || !IsFocused)
        {
            selecting = null;
            return;
        }
        if (Time.UnscaledNow < nextScroll || !TryGetPoint(selecting, out var text, out var point))
            return;
        var area = text.RectTransform.Rect;
        var step = MultiLine
            ? point.Y > area.Max.Y ? -1 : point.Y < area.Y ? 1 : 0
            : point.X < area.X ? -1 : point.X > area.Max.X ? 1 : 0;
        if (step == 0)
            return;
        nextScroll = Time.UnscaledNow + ScrollInterval;
        MoveTo(MultiLine ? IndexInNeighborLine(step) : step < 0 ? Before(caret) : After(caret), extendSelection: true);
    }

    private bool TryGetPoint(PointerEventData data, out Text text, out Vector2 point)
    {
        text = TextComponent!;
        point = default;
        return text != null && text.RectTransform.TryScreenToLocal(data.Position, data.PressCamera, out point);
    }

    private int IndexAt(PointerEventData data)
    {
        if (!TryGetPoint(data, out var text, out var point))
            return caret;
        var generator = text.Generator;
        if (!generator.Populate(text.Content, text.GetSettings(text.RectTransform.Rect.Size)))
            return caret;
        point *= text.PixelsPerUnit;
        var row = 0;
        while (row + 1 < generator.Lines.Length && point.Y < generator.Lines[row + 1].Top)
            row++;
        var index = firstVisible + IndexInLine(generator, text.Content, row, point.X);
        // What an input method is composing is shown behind the caret, but isn't part of the text.
        return ToCaret(index > caret ? Math.Max(caret, index - (ShownCaret - caret)) : index);
    }

    private int IndexInNeighborLine(int step)
    {
        if (TextComponent is not { } text || text == null || !LayOut(text, DisplayString()))
            return caret;
        var row = Math.Clamp(layout.LineOf(caret) + step, 0, layout.Lines.Length - 1);
        return ToCaret(IndexInLine(layout, content, row, layout.Quads[caret].Left));
    }

    /// <summary>The index nearest to a position in font pixels.</summary>
    private static int IndexInLine(TextGenerator generator, string shown, int row, float x)
    {
        var index = generator.Lines[row].Start;
        var end = row + 1 < generator.Lines.Length ? generator.Lines[row + 1].Start : generator.VisibleCharacterCount;
        var isWrappedInWord = end < shown.Length && !char.IsWhiteSpace(shown[end - 1]);
        var last = row + 1 < generator.Lines.Length ? end - 1 : end;
        while (index < last && (generator.Quads[index].Left + generator.Quads[index + 1].Left) * 0.5f < x)
            index++;
        // The quad behind a wrapped line's last character is on the next line.
        if (index == last && last < end && isWrappedInWord && generator.Quads[last].Left + generator.Quads[last].Width * 0.5f < x)
            index++;
        return index;
    }

    // The caret never stands inside an emoji or between a letter and its accent.
    private int ToCaret(int index) => GraphemeClusters.EndAt(content, Math.Clamp(index, 0, content.Length));
}
