using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Lays out a string as one quad per character, in font pixels from the pivot. The last result is cached, so repeating
/// a request costs nothing.
/// </summary>
public sealed partial class TextGenerator
{
    private readonly List<TextQuad> quads = [];
    private readonly List<TextLine> lines = [];
    private readonly TextLayout layout = new();

    private string? cachedText;
    private TextSettings cachedSettings;
    private int cachedVersion;

    /// <summary>The quads of all characters, followed by an empty one at the end position.</summary>
    public ReadOnlySpan<TextQuad> Quads => CollectionsMarshal.AsSpan(quads);

    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(lines);

    /// <summary>The number of quads without the one at the end.</summary>
    public int VisibleCharacterCount => Math.Max(quads.Count - 1, 0);

    /// <summary>The index of the line that holds a character of the text.</summary>
    public int LineOf(int characterIndex)
    {
        var (first, last) = (0, lines.Count - 1);
        while (first < last)
        {
            var middle = (first + last + 1) / 2;
            if (lines[middle].Start <= characterIndex)
                first = middle;
            else
                last = middle - 1;
        }
        return first;
    }

    /// <summary>Clears the cached result.</summary>
    public void Invalidate()
    {
        cachedText = null;
        widest = tallest = default;
    }

    /// <summary>Lays the text out; false without a font.</summary>
    public bool Populate(string text, in TextSettings settings)
    {
        if (settings.Font == null)
        {
            quads.Clear();
            lines.Clear();
            cachedText = null;
            return false;
        }
        if (ReferenceEquals(text, cachedText) | text == cachedText && cachedVersion == settings.Font.Version && cachedSettings == settings)
            return true;
        // Rasterizing a glyph can repack the atlas and invalidate earlier UVs; a second attempt finds all glyphs cached.
        for (var attempt = 0; attempt < 3; attempt++)
        {
            cachedVersion = settings.Font.Version;
            Generate(text, settings);
            if (cachedVersion == settings.Font.Version)
                break;
        }
        cachedText = text;
        cachedSettings = settings;
        return true;
    }

    private void Generate(string text, in TextSettings settings)
    {
        quads.Clear();
        lines.Clear();
        var (size, scale) = (settings.Size, settings.ScaleFactor);
        layout.SetText(text, settings);
        layout.Break(settings.HorizontalOverflow == HorizontalOverflow.Wrap ? size.X : float.PositiveInfinity, settings.LineSpacing);

        var count = settings.VerticalOverflow == VerticalOverflow.Truncate ? layout.LinesWithin(size.Y) : layout.Lines.Length;
        quads.EnsureCapacity((count > 0 ? layout.Lines[count - 1].End : 0) + 1);
        var height = layout.HeightOf(count);
        // Offsets from the rectangle's corner are rounded, so that snapping the corner snaps every glyph.
        var corner = new Vector2(-settings.Pivot.X * size.X, (1f - settings.Pivot.Y) * size.Y) * scale;
        var top = corner.Y - MathF.Round((size.Y - height) * settings.Alignment.VerticalFraction() * scale);
        var color = Color32.From(settings.Color);
        var end = new TextQuad(corner.X, top, 0f, 0f, default, default, color) { Start = corner.X };
        for (var i = 0; i < count; i++)
        {
            var line = layout.Lines[i];
            lines.Add(new TextLine(line.Start, top - line.Top * scale, line.Height * scale));
            end = AddQuads(text, settings, line, color, new Vector2(corner.X, top - MathF.Round((line.Top + line.Ascent) * scale)));
        }
        quads.Add(end);
    }

    /// <returns>An empty quad where the line ends.</returns>
    private TextQuad AddQuads(string text, in TextSettings settings, in TextLayout.Line line, Color32 color, Vector2 begin)
    {
        var first = quads.Count;
        var scale = settings.ScaleFactor;
        var pen = new PixelPen(scale);
        var width = 0f;
        for (var i = line.Start; i < line.End; i++)
        {
            ref readonly var character = ref layout.Characters[i];
            ref readonly var glyph = ref layout.Glyphs[i];
            if (settings.QuadPerCharacter || (!character.IsTag && text[i] is not ('\t' or '\n')))
            {
                var ownColor = layout.Colors.IsEmpty ? null : layout.Colors[i];
                var own = glyph.IsColored ? Color32.From(Color.White with { A = settings.Color.A * (ownColor?.A ?? 1f) })
                    : ownColor is { } tagColor ? Color32.From(tagColor * new Color(1f, 1f, 1f, settings.Color.A))
                    : color;
                var left = begin.X + pen.Pixels;
                var quad = glyph.Width == 0
                    ? new TextQuad(left, begin.Y, 0f, 0f, default, default, own)
                    : new TextQuad(left + glyph.Left, begin.Y + glyph.Top, glyph.Width, glyph.Height, glyph.UvMin, glyph.UvMax, own);
                quads.Add(quad with { Start = begin.X + pen.Units * scale, IsJoined = character.IsJoined });
            }
            pen.Pass(text[i], character.Advance);
            // Spaces at the end take no part in the alignment.
            if (pen.Units <= line.Width)
                width = pen.Pixels;
        }
        var indent = MathF.Round((settings.Size.X * scale - width) * settings.Alignment.HorizontalFraction());
        if (indent != 0f)
        {
            foreach (ref var quad in CollectionsMarshal.AsSpan(quads)[first..])
            {
                quad.Left += indent;
                quad.Start += indent;
            }
        }
        return new TextQuad(begin.X + pen.Pixels + indent, begin.Y, 0f, 0f, default, default, color) { Start = begin.X + pen.Units * scale + indent };
    }
}
