using System.Buffers.Binary;

namespace Brennik;

/// <summary>Finds how much of a DXT5 (BC3) texture is empty border, to judge how much of its area is wasted.</summary>
public static class TextureFillRateUtil
{
    private const int BlockSide = 4;
    private const int BlockBytes = 16;
    private const int MinCellSide = 3;

    /// <summary>The product of a colour endpoint and its alpha up to which a block counts as empty.</summary>
    private const int EmptyThreshold = 5;

    /// <summary>The centred rectangle, in texels, outside which the texture is empty. Other formats count as fully used.</summary>
    /// <param name="texture">A readable texture.</param>
    /// <param name="cehckMaxDepth">Into how many check cells each side is divided.</param>
    public static Rect GetTextureFillRect(Texture2D? texture, int cehckMaxDepth)
    {
        if (texture == null)
            return default;
        return texture.Format == TextureFormat.DXT5
            ? GetTextureFillRect(texture.Data, texture.Width, texture.Height, cehckMaxDepth)
            : new Rect(0f, 0f, texture.Width, texture.Height);
    }

    /// <summary>The same for raw DXT5 blocks.</summary>
    public static Rect GetTextureFillRect(ReadOnlySpan<byte> data, int texW, int texH, int cehckMaxDepth)
    {
        var (cellWidth, cellHeight) = (texW / cehckMaxDepth, texH / cehckMaxDepth);
        if (cellWidth < MinCellSide || cellHeight < MinCellSide)
            cellWidth = cellHeight = MinCellSide;
        var rect = new Rect(0f, 0f, texW, texH);
        while (2 * cellWidth < rect.Width && !AreEdgesFilled(data, isH: true))
            rect = rect with { X = rect.X + cellWidth, Width = rect.Width - 2 * cellWidth };
        while (2 * cellHeight < rect.Height && !AreEdgesFilled(data, isH: false))
            rect = rect with { Y = rect.Y + cellHeight, Height = rect.Height - 2 * cellHeight };
        return rect;

        bool AreEdgesFilled(ReadOnlySpan<byte> blocks, bool isH)
        {
            var cells = new List<Rect>();
            CalcCheckRects(rect, cells, isH, cellWidth, cellHeight);
            foreach (var cell in cells)
            {
                if (CheckRectIsFillFixel(blocks, cell, texW, texH))
                    return true;
            }
            return false;
        }
    }

    /// <summary>Appends the cells along the left and right edges if <paramref name="isH"/> is set, otherwise along the other two.</summary>
    public static void CalcCheckRects(Rect rect, List<Rect> list, bool isH, int childRectW, int childRectH)
    {
        var count = (int)(isH ? rect.Height / childRectH : rect.Width / childRectW);
        for (var i = 0; i < count; i++)
        {
            var near = new Rect(rect.X + (isH ? 0 : i * childRectW), rect.Y + (isH ? i * childRectH : 0), childRectW, childRectH);
            list.Add(near);
            list.Add(isH ? near with { X = rect.Max.X - childRectW } : near with { Y = rect.Max.Y - childRectH });
        }
    }

    /// <summary>Whether a corner, the middle of a side or the centre of a cell is filled.</summary>
    public static bool CheckRectIsFillFixel(ReadOnlySpan<byte> data, Rect rect, int texW, int texH)
    {
        for (var i = 0; i < 9; i++)
        {
            if (ChectPointIsFillFixel(data, (int)(rect.X + rect.Width * (i % 3) * 0.5f), (int)(rect.Y + rect.Height * (i / 3) * 0.5f), texW, texH))
                return true;
        }
        return false;
    }

    /// <summary>Whether one of the two endpoints of the block that contains a texel is visible.</summary>
    public static bool ChectPointIsFillFixel(ReadOnlySpan<byte> data, int x, int y, int texW, int texH)
    {
        var index = Math.Min(x, texW - 1) / BlockSide + Math.Min(y, texH - 1) / BlockSide * ((texW + BlockSide - 1) / BlockSide);
        var block = data.Slice(index * BlockBytes, BlockBytes);
        return BinaryPrimitives.ReadUInt16LittleEndian(block[8..]) * block[0] > EmptyThreshold
            || BinaryPrimitives.ReadUInt16LittleEndian(block[10..]) * block[1] > EmptyThreshold;
    }

    /// <summary>Appends the outer ring of the cells that a rectangle is divided into.</summary>
    public static void SplitCheckAroundRect(Rect rect, List<Rect> list, int childRectWidth, int childRectHeight)
    {
        var (columns, rows) = ((int)rect.Width / childRectWidth, (int)rect.Height / childRectHeight);
        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
            {
                if (row == 0 || row == rows - 1 || column == 0 || column == columns - 1)
                    list.Add(new Rect(rect.X + column * childRectWidth, rect.Y + row * childRectHeight, childRectWidth - 1, childRectHeight - 1));
            }
        }
    }
}
