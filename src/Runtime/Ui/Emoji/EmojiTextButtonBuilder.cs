using System.Numerics;

namespace EmojiTextSpace;

/// <summary>Collects the hit rectangles of a text's button spans, one for each span and line, in font pixels.</summary>
internal sealed class EmojiTextButtonBuilder
{
    private readonly List<(int Number, Rect Area)> buttonRects = [];

    /// <summary>The quad that was added last, or -1 once its span has ended.</summary>
    private int previousQuad = -1;

    public void Clear()
    {
        buttonRects.Clear();
        previousQuad = -1;
    }

    /// <summary>Call for every quad in order.</summary>
    public void AddButtonRect(int handleID, int index, in TextQuad quad)
    {
        if (!EmojiTextUtil.TryGetButtonIndex(handleID, index, out var number))
        {
            previousQuad = -1;
            return;
        }
        if (quad.Width <= 0f)
            return;
        var area = new Rect(quad.Left, quad.Top - quad.Height, quad.Width, quad.Height);
        if (previousQuad >= 0 && buttonRects[^1].Number == number && EmojiTextUtil.IsSameLine(handleID, previousQuad, index))
        {
            var before = buttonRects[^1].Area;
            var taller = area.Height > before.Height ? area : before;
            buttonRects[^1] = (number, new Rect(before.X, taller.Y, area.Max.X - before.X, taller.Height));
        }
        else
        {
            buttonRects.Add((number, area));
        }
        previousQuad = index;
    }

    public bool TryHit(Vector2 point, Vector2 scale, out int number)
    {
        foreach (var (candidate, area) in buttonRects)
        {
            var outside = Vector2.Abs(point - area.Center) - area.Size * scale * 0.5f;
            if (outside is { X: <= 0f, Y: <= 0f })
            {
                number = candidate;
                return true;
            }
        }
        number = -1;
        return false;
    }
}
