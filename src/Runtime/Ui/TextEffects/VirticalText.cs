using System.Numerics;
using Brennik;

/// <summary>Sets a text in vertical columns. Its rectangle needs a centred pivot and anchors that don't stretch.</summary>
public sealed class VirticalText : GlyphEffect
{
    /// <summary>The step from one character to the next, as a multiple of the font size.</summary>
    public float spacing = 1f;

    public PosType orientation;

    /// <summary>The order of the columns.</summary>
    public enum PosType { leftToRight = 0, righTotLeft = 1 }

    protected override List<UiVertex> Modify(List<UiVertex> verts, Text text)
    {
        var step = new Vector2(text.LineSpacing, spacing) * text.FontSize;
        var topRight = RectTransform.SizeDelta * 0.5f - new Vector2(text.FontSize / 2);
        var fitting = Maths.ToInt(RectTransform.SizeDelta.Y / step.Y);
        var rowsPerColumn = fitting > 0 ? fitting : int.MaxValue;
        var count = Math.Min(Math.Min(text.Generator.VisibleCharacterCount, text.Content.Length), verts.Count / VerticesPerQuad);
        var (column, row) = (0, 0);
        for (var i = 0; i < count; i++)
        {
            // A full column ends only with the next character, so that a line feed there starts no empty column.
            var isLineFeed = text.Content[i] == '\n';
            if (isLineFeed || row == rowsPerColumn)
                (column, row) = (column + 1, 0);
            var x = topRight.X - step.X * column;
            var target = new Vector2(orientation == PosType.righTotLeft ? x : -x, topRight.Y - step.Y * row);
            var center = (verts[i * VerticesPerQuad].Position + verts[i * VerticesPerQuad + 2].Position) * 0.5f;
            TryMoveGlyph(text, verts, i, target - center.AsVector2());
            if (!isLineFeed && EndsGlyph(text, i))
                row++;
        }
        return verts;
    }
}
