/*
 * Runs a text field for one GUI pass and returns its text, edited or not. Edit grabs the pointer,
 * draws the background and clips; an unfocused field is then just painted, while the focused one
 * goes through EditFocused. That fills the generator first, because hit testing, key handling and
 * painting all read its lines and quads, and then handles a single event. One set of caret, anchor
 * and scroll serves all fields, so it belongs to whichever was focused last.
 */
using System.Numerics;

namespace Engine;

/// <summary>Draws text fields, and keeps the caret, selection and scroll offset of the focused one.</summary>
internal sealed partial class GuiTextEditor(GuiContext context)
{
    private const float BlinkPeriod = 1f; // seconds
    private static readonly Color SelectionColor = new(0.2f, 0.42f, 0.75f);

    // One quad for each UTF-16 unit of the focused text, which gives the caret positions.
    private readonly TextGenerator generator = new();
    /// <summary>
    /// The field that the scroll offset belongs to. It is compared on focus, so pressing the same
    /// field again keeps its offset.
    /// </summary>
    private int editedId;
    /// <summary>
    /// The caret and anchor are UTF-16 indices from 0 to the text's length, both included.
    /// </summary>
    private int caret;
    private int anchor;
    private float lastEditTime;

    /// <summary>Pixels.</summary>
    private Vector2 scroll;

    public string Edit(Rect rect, string text, GuiStyle style, bool isMultiline)
    {
        var id = context.NextId();
        var isPressed = context.TryGrab(id, rect);
        if (isPressed)
            Focus(id);
        var isFocused = context.FocusId == id;
        var content = style.ContentRect(rect);
        context.Painter.Background(rect, style, style.Look(context.IsOver(rect) ? GuiState.Hover : GuiState.Normal, isFocused));

        // One pixel wider on the left and two on the right than the content, so that the one-pixel
        // caret isn't cut off at either end.
        var clip = context.ToScreen(rect with { X = content.X - 1f, Width = content.Width + 3f });
        context.Push(context.Region with { Clip = Rect.Intersect(context.Region.Clip, clip) });
        if (isFocused)
            text = EditFocused(context.ToScreen(content), text, style, isMultiline);
        else
            context.Painter.Text(content, text, style, style.Normal.TextColor);
        context.Pop();
        return text;
    }

    private void Focus(int id)
    {
        if (editedId != id)
            scroll = Vector2.Zero;
        context.FocusId = editedId = id;
    }

    private string EditFocused(Rect pixels, string text, GuiStyle style, bool isMultiline)
    {
        context.IsFocusAlive = true;

        // The caller may have replaced the text since the last pass.
        caret = Math.Min(caret, text.Length);
        anchor = Math.Min(anchor, text.Length);
        var composition = context.TextInput?.Composition ?? "";
        var settings = context.Painter.Settings(style, pixels.Size, style.OnNormal.TextColor * context.Color);
        // Text still being composed is shown only on repaint. Other passes lay out the plain text,
        // so the indices found in it fit the string that gets edited.
        context.Painter.Populate(generator, context.IsRepaint ? text.Insert(caret, composition) : text, settings with { QuadPerCharacter = true });

        var guiEvent = context.Event;
        if (context.IsDragging(editedId))
            MoveTo(IndexAt(guiEvent.Pointer - pixels.Min + scroll), guiEvent.Kind == GuiEventKind.PointerDrag || guiEvent.Shift);
        else if (guiEvent.Kind == GuiEventKind.Text)
            return Replace(text, guiEvent.Text ?? "", isMultiline);
        else if (guiEvent.Kind == GuiEventKind.KeyDown && composition.Length == 0)
            return Press(text, guiEvent, isMultiline);
        else if (context.IsRepaint)
            Paint(pixels, style, caret + composition.Length, isMultiline);
        return text;
    }

    private void Paint(Rect pixels, GuiStyle style, int shownCaret, bool isMultiline)
    {
        var caretRect = CaretRect(shownCaret);
        // Scrolls just far enough to show the caret, and never below zero. In a field 100 wide, a
        // caret at 150 to 151 moves an offset of 0 to 51; a caret at 30 then pulls it back to 30.
        scroll = Vector2.Max(Vector2.Min(Vector2.Max(scroll, caretRect.Max - pixels.Size), caretRect.Min), Vector2.Zero);
        if (!isMultiline)
            scroll.Y = 0f;
        var corner = pixels.Min - scroll;
        var (low, high) = (corner + caretRect.Min, corner + caretRect.Max);
        // Flips the rectangle to measure Y from the bottom of the screen, whereas the drawing here
        // measures it from the top.
        context.TextInput?.Caret = new Rect(low.X, Screen.Height - high.Y, high.X - low.X, high.Y - low.Y);
        if (caret != anchor)
            PaintSelection(corner);
        context.Painter.Glyphs(generator, corner, style);
        if ((Time.RealNow - lastEditTime) % BlinkPeriod < BlinkPeriod * 0.5f)
            context.Painter.ScreenRectangle(Rect.FromMinMax(low, high), style.OnNormal.TextColor);
    }

    /// <summary>
    /// Draws one rectangle per touched line, cutting the selection to the line's own range. Paint
    /// calls it before the glyphs, which therefore lie on top.
    /// </summary>
    private void PaintSelection(Vector2 corner)
    {
        for (var line = generator.LineOf(SelectionStart); line <= generator.LineOf(SelectionEnd); line++)
        {
            var left = CaretRect(Math.Max(SelectionStart, generator.Lines[line].Start));
            var right = CaretRect(Math.Min(SelectionEnd, LineEnd(line)));
            context.Painter.ScreenRectangle(Rect.FromMinMax(corner + left.Min, corner + right.Max), SelectionColor);
        }
    }

    /// <summary>The caret before a character, in pixels from the text's upper left corner.</summary>
    private Rect CaretRect(int index)
    {
        // Line tops count upwards and are zero or negative further down, hence the negated value.
        // The index may equal the text's length, so the generator must hold a quad for the end of
        // the text too.
        var line = generator.Lines[generator.LineOf(index)];
        return new Rect(MathF.Max(generator.Quads[index].Left, 0f), -line.Top, 1f, line.Height);
    }

    /// <summary>The last caret position of a line.</summary>
    private int LineEnd(int line) => line + 1 < generator.Lines.Length ? generator.Lines[line + 1].Start - 1 : generator.Quads.Length - 1;

    /// <summary>
    /// Takes the lowest line whose top isn't below the point, then the nearest caret position in
    /// it. Points above or below the text fall to the first or last line.
    /// </summary>
    private int IndexAt(Vector2 point)
    {
        var line = generator.Lines.Length - 1;
        while (line > 0 && -generator.Lines[line].Top > point.Y)
            line--;
        var nearest = generator.Lines[line].Start;
        for (var i = nearest + 1; i <= LineEnd(line); i++)
        {
            // Of equal positions the later one wins, so the caret never splits an emoji.
            if (MathF.Abs(generator.Quads[i].Left - point.X) <= MathF.Abs(generator.Quads[nearest].Left - point.X))
                nearest = i;
        }
        return nearest;
    }
}
