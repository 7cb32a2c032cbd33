using System.Numerics;

namespace Engine;

// Display of the caret and the selection in the visible part of the text.
public partial class InputField
{
    private const float BlinkTime = 0.5f; // seconds

    private InputCaret? caretGraphic;
    private Rect caretRect;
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
        if (caret != anchor && Composition.Length == 0)
        {
            for (var row = 0; row < generator.Lines.Length; row++)
                AddSelection(mesh, generator, row, unitsPerPixel);
        }
        var index = Math.Clamp(ShownCaret - firstVisible, 0, generator.VisibleCharacterCount);
        var line = generator.Lines[generator.LineOf(index)];
        var x = generator.Quads[index].Left;
        caretRect = Rect.FromMinMax(new Vector2(x - 1f, line.Top - line.Height) * unitsPerPixel, new Vector2(x, line.Top) * unitsPerPixel);
        if (isCaretVisible)
            mesh.AddRect(caretRect.Min, caretRect.Max, Vector2.Zero, Vector2.One, Color32.From(text.Color with { A = 1f }));
    }

    private void UpdateLabel()
    {
        isSecret |= IsPassword;
        if (!IsRunning)
            return;
        Placeholder.OrNull()?.Enabled = content.Length == 0 && Composition.Length == 0;
        var text = TextComponent;
        if (text == null)
            return;
        text.RichText = false;
        text.HorizontalOverflow = MultiLine ? HorizontalOverflow.Wrap : HorizontalOverflow.Overflow;
        text.Content = VisiblePart(text);
        isCaretVisible = true;
        blinkStart = Time.UnscaledNow;
        if (IsFocused && caretGraphic == null)
            caretGraphic = InputCaret.On(text, this);
        caretGraphic.OrNull()?.MarkVerticesDirty();
    }

    private void Blink()
    {
        if (!IsFocused || caretGraphic == null || Time.UnscaledNow - blinkStart < BlinkTime)
            return;
        blinkStart = Time.UnscaledNow;
        isCaretVisible = !isCaretVisible;
        caretGraphic.MarkVerticesDirty();
    }

    private void AddSelection(UiMeshBuilder mesh, TextGenerator generator, int row, float unitsPerPixel)
    {
        var line = generator.Lines[row];
        var end = row + 1 < generator.Lines.Length ? generator.Lines[row + 1].Start : generator.VisibleCharacterCount;
        var from = Math.Max(SelectionStart - firstVisible, line.Start);
        var to = Math.Min(SelectionEnd - firstVisible, end);
        if (from >= to)
            return;
        // The quad behind a wrapped line's last character is on the next line.
        var last = generator.Quads[to - 1];
        var right = to < end || row + 1 == generator.Lines.Length ? generator.Quads[to].Left : last.Left + last.Width;
        mesh.AddRect(
            new Vector2(generator.Quads[from].Left, line.Top - line.Height) * unitsPerPixel,
            new Vector2(right, line.Top) * unitsPerPixel,
            Vector2.Zero, Vector2.One, Color32.From(SelectionColor));
    }

    /// <summary>Tells the input method where the caret is, which moves with everything around the field.</summary>
    private void PlaceInputMethod()
    {
        if (textInput is null || TextComponent is not { } text || text == null)
            return;
        textInput.Caret = Rect.FromMinMax(ToScreen(caretRect.Min), ToScreen(caretRect.Max));

        Vector2 ToScreen(Vector2 point) => RectTransform.WorldToScreen(text.Transform.PointToWorld(new Vector3(point, 0f)), text.Canvas.OrNull()?.ScreenCamera);
    }
}
