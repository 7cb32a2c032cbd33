using System.Numerics;

namespace Engine;

// The part of the text that is seen, the caret and the selection.
public partial class InputField
{
    private const char Dot = '•';
    private const float BlinkTime = 0.5f; // seconds

    private InputCaret? mark;
    private int shownFrom;
    private float shownSince;
    private bool isCaretSeen;

    /// <summary>The selection and the caret in the space of the text component, for its mark to draw.</summary>
    internal void AddMarks(UiMeshBuilder mesh)
    {
        if (!IsFocused || TextComponent is not { } text || text == null)
            return;
        var generator = text.Generator;
        if (!generator.Populate(text.Content, text.GetSettings(text.RectTransform.Rect.Size)))
            return;
        var unitsPerPixel = 1f / text.PixelsPerUnit;
        var composed = Input.Composition.Length;
        if (caret != anchor && composed == 0)
        {
            for (var i = 0; i < generator.Lines.Length; i++)
                AddSelection(mesh, generator, i, unitsPerPixel);
        }
        var (place, line) = Locate(generator, caret + composed - shownFrom);
        var low = new Vector2(place - 1f, line.Top - line.Height) * unitsPerPixel;
        var high = new Vector2(place, line.Top) * unitsPerPixel;
        Input.TextInputRect = ScreenArea(text, low, high);
        if (isCaretSeen)
            mesh.AddRect(low, high, Vector2.Zero, Vector2.One, Color32.From(text.Color with { A = 1f }));
    }

    public override void OnPointerDown(PointerEventData data)
    {
        var wasFocused = IsFocused;
        base.OnPointerDown(data);
        if (!IsFocused || data.Button != PointerButton.Left)
            return;
        MoveTo(IndexAt(data), selects: wasFocused && Input.IsShiftDown);
    }

    [ScriptMember]
    public virtual void OnInitializePotentialDrag(PointerEventData data) => data.UseDragThreshold = false;

    [ScriptMember]
    public virtual void OnDrag(PointerEventData data)
    {
        if (IsFocused && data.Button == PointerButton.Left)
            MoveTo(IndexAt(data), selects: true);
    }

    private void MarkShown()
    {
        if (!IsRunning)
            return;
        if (Placeholder != null)
            Placeholder.Enabled = content.Length == 0 && Input.Composition.Length == 0;
        var text = TextComponent;
        if (text == null)
            return;
        text.RichText = false;
        text.HorizontalOverflow = MultiLine ? HorizontalOverflow.Wrap : HorizontalOverflow.Overflow;
        text.Content = MultiLine ? Displayed() : Window(text, Displayed());
        isCaretSeen = true;
        shownSince = Time.UnscaledNow;
        if (IsFocused && mark == null)
            mark = InputCaret.On(text, this);
        if (mark != null)
            mark.MarkVerticesDirty();
    }

    private void Blink()
    {
        if (!IsFocused || mark == null || Time.UnscaledNow - shownSince < BlinkTime)
            return;
        shownSince = Time.UnscaledNow;
        isCaretSeen = !isCaretSeen;
        mark.MarkVerticesDirty();
    }

    private string Displayed()
    {
        var shown = IsPassword ? new string(Dot, content.Length) : content;
        return IsFocused && Input.Composition.Length > 0 ? shown.Insert(caret, Input.Composition) : shown;
    }

    /// <summary>The characters that fit into one line, with the caret among them.</summary>
    private string Window(Text text, string shown)
    {
        var width = text.RectTransform.Rect.Width * text.PixelsPerUnit;
        var generator = text.LayoutGenerator;
        var settings = text.GetSettings(Vector2.Zero) with { HorizontalOverflow = HorizontalOverflow.Overflow, Alignment = Alignment.UpperLeft };
        if (!IsFocused || !generator.Populate(shown, settings) || generator.Quads[^1].Left - generator.Quads[0].Left <= width)
        {
            shownFrom = 0;
            return shown;
        }
        var focus = caret + Input.Composition.Length;
        shownFrom = Math.Min(shownFrom, focus);
        while (generator.Quads[focus].Left - generator.Quads[shownFrom].Left > width)
            shownFrom++;
        // After erasing there may be room for more again.
        while (shownFrom > 0 && generator.Quads[^1].Left - generator.Quads[shownFrom - 1].Left < width)
            shownFrom--;
        var end = shownFrom;
        while (end < shown.Length && generator.Quads[end + 1].Left - generator.Quads[shownFrom].Left <= width)
            end++;
        return shown[shownFrom..end];
    }

    private void AddSelection(UiMeshBuilder mesh, TextGenerator generator, int index, float unitsPerPixel)
    {
        var line = generator.Lines[index];
        var last = index + 1 < generator.Lines.Length ? generator.Lines[index + 1].Start - 1 : generator.VisibleCharacterCount;
        var from = Math.Max(SelectionStart - shownFrom, line.Start);
        var to = Math.Min(SelectionEnd - shownFrom, last);
        if (from >= to)
            return;
        mesh.AddRect(
            new Vector2(generator.Quads[from].Left, line.Top - line.Height) * unitsPerPixel,
            new Vector2(generator.Quads[to].Left, line.Top) * unitsPerPixel,
            Vector2.Zero, Vector2.One, Color32.From(SelectionColor));
    }

    private static (float Place, TextLine Line) Locate(TextGenerator generator, int index)
    {
        index = Math.Clamp(index, 0, generator.VisibleCharacterCount);
        var line = generator.Lines[0];
        foreach (var candidate in generator.Lines)
        {
            if (candidate.Start <= index)
                line = candidate;
        }
        return (generator.Quads[index].Left, line);
    }

    private int IndexAt(PointerEventData data)
    {
        var text = TextComponent;
        return text != null && text.RectTransform.TryScreenToLocal(data.Position, data.PressCamera, out var place)
            ? IndexAt(text, place * text.PixelsPerUnit)
            : caret;
    }

    /// <summary>The place between characters that is nearest to a point, in font pixels from the pivot.</summary>
    private int IndexAt(Text text, Vector2 place)
    {
        var generator = text.Generator;
        if (!generator.Populate(text.Content, text.GetSettings(text.RectTransform.Rect.Size)))
            return caret;
        var row = 0;
        while (row + 1 < generator.Lines.Length && place.Y < generator.Lines[row + 1].Top)
            row++;
        var last = row + 1 < generator.Lines.Length ? generator.Lines[row + 1].Start - 1 : generator.VisibleCharacterCount;
        var index = generator.Lines[row].Start;
        while (index < last && (generator.Quads[index].Left + generator.Quads[index + 1].Left) * 0.5f < place.X)
            index++;
        return Math.Clamp(index + shownFrom, 0, content.Length);
    }

    private int NeighbourLine(int step)
    {
        var text = TextComponent;
        if (text == null || !text.Generator.Populate(text.Content, text.GetSettings(text.RectTransform.Rect.Size)))
            return caret;
        var (place, line) = Locate(text.Generator, caret);
        return IndexAt(text, new Vector2(place, line.Top - line.Height * (0.5f + step)));
    }

    private static Rect ScreenArea(Text text, Vector2 low, Vector2 high)
    {
        var (a, b) = (text.Transform.PointToWorld(new Vector3(low, 0f)), text.Transform.PointToWorld(new Vector3(high, 0f)));
        if (text.Canvas is { } canvas && canvas.RootCanvas.EffectiveMode != CanvasMode.Overlay && canvas.WorldCamera is { } camera && camera != null)
            (a, b) = (camera.WorldToScreen(a), camera.WorldToScreen(b));
        return new Rect(a.X, a.Y, b.X - a.X, b.Y - a.Y);
    }
}
