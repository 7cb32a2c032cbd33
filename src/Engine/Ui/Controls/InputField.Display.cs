using System.Numerics;

namespace Engine;

// Display of the visible substring, the caret and the selection.
public partial class InputField
{
    private const char PasswordCharacter = '•';
    private const float BlinkTime = 0.5f; // seconds

    private InputCaret? caretGraphic;
    private int firstVisible;
    private float blinkStart;
    private bool isCaretVisible;

    /// <summary>Adds quads for the selection and the caret, in the text component's local space.</summary>
    internal void AddCaretAndSelection(UiMeshBuilder mesh)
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
        var (point, line) = Locate(generator, caret + composed - firstVisible);
        var low = new Vector2(point - 1f, line.Top - line.Height) * unitsPerPixel;
        var high = new Vector2(point, line.Top) * unitsPerPixel;
        Input.TextInputRect = ScreenArea(text, low, high);
        if (isCaretVisible)
            mesh.AddRect(low, high, Vector2.Zero, Vector2.One, Color32.From(text.Color with { A = 1f }));
    }

    public override void OnPointerDown(PointerEventData data)
    {
        var wasFocused = IsFocused;
        base.OnPointerDown(data);
        if (data.Button != PointerButton.Left)
            return;
        // A field stays selected when its editing ends, so a second click brings no select event.
        BeginEditing();
        if (IsFocused)
            MoveTo(IndexAt(data), extendSelection: wasFocused && Input.IsShiftDown);
    }

    [ScriptMember]
    public virtual void OnInitializePotentialDrag(PointerEventData data) => data.UseDragThreshold = false;

    [ScriptMember]
    public virtual void OnDrag(PointerEventData data)
    {
        if (IsFocused && data.Button == PointerButton.Left)
            MoveTo(IndexAt(data), extendSelection: true);
    }

    private void UpdateLabel()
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
        text.Content = MultiLine ? DisplayString() : VisibleSubstring(text, DisplayString());
        isCaretVisible = true;
        blinkStart = Time.UnscaledNow;
        if (IsFocused && caretGraphic == null)
            caretGraphic = InputCaret.On(text, this);
        if (caretGraphic != null)
            caretGraphic.MarkVerticesDirty();
    }

    private void Blink()
    {
        if (!IsFocused || caretGraphic == null || Time.UnscaledNow - blinkStart < BlinkTime)
            return;
        blinkStart = Time.UnscaledNow;
        isCaretVisible = !isCaretVisible;
        caretGraphic.MarkVerticesDirty();
    }

    private string DisplayString()
    {
        var shown = IsPassword ? new string(PasswordCharacter, content.Length) : content;
        return IsFocused && Input.Composition.Length > 0 ? shown.Insert(caret, Input.Composition) : shown;
    }

    /// <summary>The characters that fit into one line, with the caret among them.</summary>
    private string VisibleSubstring(Text text, string shown)
    {
        var width = text.RectTransform.Rect.Width * text.PixelsPerUnit;
        var generator = text.LayoutGenerator;
        var settings = text.GetSettings(Vector2.Zero) with { HorizontalOverflow = HorizontalOverflow.Overflow, Alignment = Alignment.UpperLeft };
        if (!IsFocused || !generator.Populate(shown, settings) || generator.Quads[^1].Left - generator.Quads[0].Left <= width)
        {
            firstVisible = 0;
            return shown;
        }
        var focus = caret + Input.Composition.Length;
        firstVisible = Math.Min(firstVisible, focus);
        while (generator.Quads[focus].Left - generator.Quads[firstVisible].Left > width)
            firstVisible++;
        // After erasing there may be room for more again.
        while (firstVisible > 0 && generator.Quads[^1].Left - generator.Quads[firstVisible - 1].Left < width)
            firstVisible--;
        var end = firstVisible;
        while (end < shown.Length && generator.Quads[end + 1].Left - generator.Quads[firstVisible].Left <= width)
            end++;
        return shown[firstVisible..end];
    }

    private void AddSelection(UiMeshBuilder mesh, TextGenerator generator, int index, float unitsPerPixel)
    {
        var line = generator.Lines[index];
        var last = index + 1 < generator.Lines.Length ? generator.Lines[index + 1].Start - 1 : generator.VisibleCharacterCount;
        var from = Math.Max(SelectionStart - firstVisible, line.Start);
        var to = Math.Min(SelectionEnd - firstVisible, last);
        if (from >= to)
            return;
        mesh.AddRect(
            new Vector2(generator.Quads[from].Left, line.Top - line.Height) * unitsPerPixel,
            new Vector2(generator.Quads[to].Left, line.Top) * unitsPerPixel,
            Vector2.Zero, Vector2.One, Color32.From(SelectionColor));
    }

    private static (float X, TextLine Line) Locate(TextGenerator generator, int index)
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
        return text != null && text.RectTransform.TryScreenToLocal(data.Position, data.PressCamera, out var point)
            ? IndexAt(text, point * text.PixelsPerUnit)
            : caret;
    }

    /// <summary>The caret index nearest to a point given in font pixels from the pivot.</summary>
    private int IndexAt(Text text, Vector2 point)
    {
        var generator = text.Generator;
        if (!generator.Populate(text.Content, text.GetSettings(text.RectTransform.Rect.Size)))
            return caret;
        var row = 0;
        while (row + 1 < generator.Lines.Length && point.Y < generator.Lines[row + 1].Top)
            row++;
        var last = row + 1 < generator.Lines.Length ? generator.Lines[row + 1].Start - 1 : generator.VisibleCharacterCount;
        var index = generator.Lines[row].Start;
        while (index < last && (generator.Quads[index].Left + generator.Quads[index + 1].Left) * 0.5f < point.X)
            index++;
        return Math.Clamp(index + firstVisible, 0, content.Length);
    }

    private int NeighbourLine(int step)
    {
        var text = TextComponent;
        if (text == null || !text.Generator.Populate(text.Content, text.GetSettings(text.RectTransform.Rect.Size)))
            return caret;
        var (point, line) = Locate(text.Generator, caret);
        return IndexAt(text, new Vector2(point, line.Top - line.Height * (0.5f + step)));
    }

    private static Rect ScreenArea(Text text, Vector2 low, Vector2 high)
    {
        var (a, b) = (text.Transform.PointToWorld(new Vector3(low, 0f)), text.Transform.PointToWorld(new Vector3(high, 0f)));
        if (text.Canvas is { } canvas && canvas.RootCanvas.EffectiveMode != CanvasMode.Overlay && canvas.WorldCamera is { } camera && camera != null)
            (a, b) = (camera.WorldToScreen(a), camera.WorldToScreen(b));
        return new Rect(a.X, a.Y, b.X - a.X, b.Y - a.Y);
    }
}
