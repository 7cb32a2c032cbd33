using System.Numerics;

namespace EmojiTextSpace;

/// <summary>Adds a solid quad for each unbroken run of a line span, during one mesh build.</summary>
internal struct EmojiTextUnderLineBuilder(EmojiText text, int handleID, UiMeshBuilder mesh)
{
    private readonly float thickness = ThicknessOf(text);
    private int span = -1;
    private Color32 color;
    private bool hasRun;
    private float left, right;
    private TextQuad tallest;

    /// <summary>Call for every quad in order.</summary>
    public void AddUnderLine(int index, in TextQuad quad)
    {
        var isInSpan = EmojiTextUtil.TryGetUnderLineIndex(handleID, index, out var quadSpan);
        if (hasRun && (quadSpan != span || !EmojiTextUtil.IsSameLine(handleID, index - 1, index)))
            CreateLine();
        // A span keeps the colour of its first character across line breaks.
        if (quadSpan != span)
            (span, color) = (quadSpan, quad.Color);
        if (!isInSpan)
            return;
        if (!hasRun)
            (hasRun, left, tallest) = (true, quad.Left, quad);
        else if (quad.Height > tallest.Height)
            tallest = quad;
        right = quad.Left + quad.Width;
    }

    /// <summary>Ends the current run, if there is one.</summary>
    public void CreateLine()
    {
        if (hasRun && thickness > 0f)
        {
            var top = text.lineOffset + tallest.Top - text.lineMode switch
            {
                LineMode.Top => 0f,
                LineMode.Middle => tallest.Height / 2f,
                _ => tallest.Height,
            };
            Span<UiVertex> corners = stackalloc UiVertex[4];
            new TextQuad(left, top, right - left, thickness, Vector2.Zero, Vector2.Zero, color).GetCorners(1f / text.PixelsPerUnit, corners);
            mesh.AddQuad(corners);
        }
        hasRun = false;
    }

    // A line thinner than a pixel could fall between two rows of pixels and vanish.
    private static float ThicknessOf(EmojiText text) =>
        text.lineScale > 0f && text.UsedFont.TryGetGlyph('_', Maths.RoundToInt(text.FontSize * text.PixelsPerUnit), text.FontStyle, out var underscore)
            ? MathF.Max(text.lineScale * underscore.InkHeight, 1f)
            : 0f;
}
