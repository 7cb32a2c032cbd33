using System.Numerics;

namespace EmojiTextSpace;

// The mesh. Its second UV set tells the shader what a quad is: zero for a glyph, negative for a flashing one, else the emoji's atlas UV.
public sealed partial class EmojiText
{
    /// <summary>Characters that would take the mesh beyond this size aren't drawn.</summary>
    public const int MaxVertices = 65_000;

    /// <summary>Keeps filtering inside an atlas cell: half a texel of a cell of 32, as a fraction of the cell.</summary>
    private const float CellInset = 1f / 64f;

    private static readonly Vector4 FlashUv = new(-1f, -1f, 0f, 0f);

    protected override void PopulateMesh(UiMeshBuilder mesh)
    {
        if (measuredLook != Look)
            ParseAndResize();
        drawnPixelsPerUnit = PixelsPerUnit;
        buttons.Clear();
        if (!EmojiTextUtil.SetTextGenerator(emojiHandleID, Generator))
            return;
        // Rasterizing the underscore may repack the atlas, so it comes before the layout.
        var underlines = new EmojiTextUnderLineBuilder(this, emojiHandleID, mesh);
        var quads = LayOut(ParsedText);
        var index = 0;
        while (index < quads.Length && mesh.VertexCount < MaxVertices)
        {
            var drawn = quads[index];
            var count = 1;
            if (EmojiTextUtil.TryGetEmojiInfo(emojiHandleID, index, out var emoji))
            {
                count = Math.Min(emoji.CellCount, quads.Length - index);
                BuildEmoji(mesh, drawn, emoji);
                var last = quads[index + count - 1];
                drawn.Width = MathF.Max(drawn.Width, last.Left + last.Width - drawn.Left);
            }
            else if (!EmojiTextUtil.IsBlank(emojiHandleID, index))
            {
                AddGlyph(mesh, drawn, EmojiTextUtil.IsFlash(emojiHandleID, index));
            }
            buttons.AddButtonRect(emojiHandleID, index, drawn);
            underlines.AddUnderLine(index, drawn);
            index += count;
        }
        underlines.CreateLine();
        EmojiTextUtil.SetTextGenerator(emojiHandleID, null);
    }

    private void AddGlyph(UiMeshBuilder mesh, in TextQuad quad, bool isFlashing)
    {
        Span<UiVertex> corners = stackalloc UiVertex[4];
        quad.GetCorners(1f / drawnPixelsPerUnit, corners);
        foreach (ref var corner in corners)
            corner.Uv1 = isFlashing ? FlashUv : Vector4.Zero;
        mesh.AddQuad(corners);
    }

    private void BuildEmoji(UiMeshBuilder mesh, in TextQuad placeholder, in EmojiInfo emoji)
    {
        // The cells of the atlas are square, and the character that stands for them isn't.
        var cell = placeholder with { Top = placeholder.Top + (placeholder.Width - placeholder.Height) / 2f, Height = placeholder.Width };
        if (emoji.IsLongEmoji)
            BuildLongEmoji(mesh, cell, emoji);
        else
            AddAtlasQuad(mesh, cell, new Rect(emoji.x, emoji.y, emoji.size_x, emoji.size_y), emoji.size_x * CellInset);
    }

    /// <summary>Adds one strip for each atlas row that the emoji's cells take.</summary>
    private void BuildLongEmoji(UiMeshBuilder mesh, in TextQuad firstCell, in EmojiInfo emoji)
    {
        // Tables give fractions such as a tenth rounded, which must not cost a column.
        const float Rounding = 0.01f;
        var cell = emoji.size_x;
        if (firstCell.Width <= 0f || !(cell > 0f))
            return;
        var columns = Math.Max(Maths.ToInt(1f / cell + Rounding), 1);
        var column = Math.Clamp(Maths.ToInt(emoji.x / cell + Rounding), 0, columns - 1);
        var origin = new Vector2(emoji.x, emoji.y);
        var strip = firstCell with { UvMin = Vector2.One, UvMax = Vector2.One };
        var remaining = emoji.CellCount;
        while (remaining > 0)
        {
            var count = Math.Min(columns - column, remaining);
            strip.Width = firstCell.Width * count;
            AddAtlasQuad(mesh, strip, new Rect(origin.X, origin.Y, cell * count, cell), cell * CellInset);
            strip.Left += strip.Width;
            origin = new Vector2(0f, origin.Y + cell);
            column = 0;
            remaining -= count;
        }
    }

    private void AddAtlasQuad(UiMeshBuilder mesh, in TextQuad quad, Rect atlasRect, float inset)
    {
        var (min, max) = (atlasRect.Min + new Vector2(inset), atlasRect.Max - new Vector2(inset));
        Span<UiVertex> corners = stackalloc UiVertex[4];
        quad.GetCorners(1f / drawnPixelsPerUnit, corners);
        corners[0].Uv1 = new Vector4(min.X, max.Y, 0f, 0f);
        corners[1].Uv1 = new Vector4(max, 0f, 0f);
        corners[2].Uv1 = new Vector4(max.X, min.Y, 0f, 0f);
        corners[3].Uv1 = new Vector4(min, 0f, 0f);
        mesh.AddQuad(corners);
    }
}
