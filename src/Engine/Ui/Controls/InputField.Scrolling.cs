using System.Numerics;

namespace Engine;

// The text component gets only the part of the text that fits into it, with the caret inside.
public partial class InputField
{
    private const char PasswordCharacter = '•';

    /// <summary>The whole text, while the generator of the text component has the visible part.</summary>
    private readonly TextGenerator layout = new();

    private int firstVisible;

    /// <summary>The caret behind what an input method is composing.</summary>
    private int ShownCaret => caret + Composition.Length;

    private string Composition => textInput?.Composition ?? "";

    private string DisplayString()
    {
        var shown = IsPassword ? new string(PasswordCharacter, content.Length) : content;
        return shown.Insert(caret, Composition);
    }

    private string VisiblePart(Text text)
    {
        var shown = DisplayString();
        var size = text.RectTransform.Rect.Size * text.PixelsPerUnit;
        var end = shown.Length;
        if (!IsFocused)
            firstVisible = 0;
        if (size.X <= 0f || !LayOut(text, shown))
            firstVisible = 0;
        else if (!MultiLine)
            end = ScrollToCaret(shown, size.X);
        else if (text.VerticalOverflow == VerticalOverflow.Truncate && text.GetComponent<ContentSizeFitter>() == null)
            end = ScrollToCaretLine(shown, size.Y + TextLayout.Tolerance * text.PixelsPerUnit);
        return shown[firstVisible..end];
    }

    private bool LayOut(Text text, string shown)
    {
        var settings = text.GetSettings(text.RectTransform.Rect.Size) with { VerticalOverflow = VerticalOverflow.Overflow };
        return layout.Populate(shown, MultiLine ? settings : settings with { Alignment = Alignment.UpperLeft });
    }

    /// <returns>The end of what fits into the line.</returns>
    private int ScrollToCaret(string shown, float width)
    {
        var quads = layout.Quads;
        var focus = IsFocused ? ShownCaret : 0;
        firstVisible = Math.Min(firstVisible, focus);
        while (quads[focus].Start - quads[firstVisible].Start > width)
            firstVisible++;
        // After erasing there may be room for more again.
        while (firstVisible > 0 && quads[^1].Start - quads[firstVisible - 1].Start < width)
            firstVisible--;
        firstVisible = GraphemeClusters.EndAt(shown, firstVisible);
        var end = firstVisible;
        while (end < layout.VisibleCharacterCount && quads[end + 1].Start - quads[firstVisible].Start <= width)
            end++;
        return end;
    }

    /// <returns>The end of the lines that fit.</returns>
    private int ScrollToCaretLine(string shown, float height)
    {
        var lines = layout.Lines;
        var focus = IsFocused ? layout.LineOf(ShownCaret) : 0;
        var first = Math.Min(layout.LineOf(firstVisible), focus);
        while (first < focus && HeightOf(first, focus) > height)
            first++;
        while (first > 0 && HeightOf(first - 1, lines.Length - 1) <= height)
            first--;
        var last = first;
        while (last + 1 < lines.Length && HeightOf(first, last + 1) <= height)
            last++;
        firstVisible = lines[first].Start;
        if (last + 1 == lines.Length)
            return shown.Length;
        var end = lines[last + 1].Start;
        return shown[end - 1] == '\n' ? end - 1 : end;

        float HeightOf(int from, int to) => layout.Lines[from].Top - layout.Lines[to].Top + layout.Lines[to].Height;
    }
}
