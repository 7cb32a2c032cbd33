using System.Numerics;
using System.Runtime.InteropServices;

namespace Brennik;

/// <summary>Makes a symmetric image from a sprite that holds its left half, its upper half or its upper left quarter.</summary>
[ScriptType]
public sealed class UIImageMirror : TriangleStreamEffect, ILayoutElement
{
    [Saved] private MirrorModeType mirrorMode;

    /// <summary>The axes along which the sprite is repeated.</summary>
    [ScriptType("UIImageMirror.MirrorModeType")]
    public enum MirrorModeType { Horizontal = 0, Vertical = 1, Quad = 2 }

    [ScriptMember]
    public MirrorModeType MirrorMode
    {
        get => mirrorMode;
        set
        {
            if (!EffectProperty.Set(ref mirrorMode, value))
                return;
            MarkVerticesDirty();
            Graphic.OrNull()?.MarkLayoutDirty();
        }
    }

    [ScriptMember] public float MinWidth => 0f;

    [ScriptMember] public float PreferredWidth => Graphic is Image image ? image.PreferredWidth * Columns : 0f;

    [ScriptMember] public float FlexibleWidth => -1f;

    [ScriptMember] public float MinHeight => 0f;

    [ScriptMember] public float PreferredHeight => Graphic is Image image ? image.PreferredHeight * Rows : 0f;

    [ScriptMember] public float FlexibleHeight => -1f;

    [ScriptMember] public int LayoutPriority => 0;

    private int Columns => mirrorMode == MirrorModeType.Vertical ? 1 : 2;

    private int Rows => mirrorMode == MirrorModeType.Horizontal ? 1 : 2;

    [ScriptMember]
    public void CalculateHorizontalInput()
    {
    }

    [ScriptMember]
    public void CalculateVerticalInput()
    {
    }

    protected override List<UiVertex>? Modify(List<UiVertex> verts)
    {
        if (Graphic is not Image { Type: ImageType.Simple })
            return null;
        var count = verts.Count;
        CollectionsMarshal.SetCount(verts, count * Columns * Rows);
        var stream = CollectionsMarshal.AsSpan(verts);
        // The first tile is the source of the others, so it is moved last.
        for (var tile = Columns * Rows - 1; tile >= 0; tile--)
        {
            var target = stream.Slice(tile * count, count);
            stream[..count].CopyTo(target);
            ApplyMirrorDouble(target, tile % Columns, tile / Columns);
        }
        return verts;
    }

    /// <summary>Moves the right and lower edges to the middle; in a mirrored tile the opposite edge crosses over to the far side.</summary>
    private void ApplyMirrorDouble(Span<UiVertex> tile, int column, int row)
    {
        var size = RectTransform.Rect.Size;
        var (left, right) = (size.X * column, -size.X * 0.5f * (Columns - 1));
        var (top, bottom) = (-size.Y * row, size.Y * 0.5f * (Rows - 1));
        for (var i = 0; i < tile.Length; i++)
        {
            var corner = QuadCorners.OfImage[i % VerticesPerQuad];
            tile[i].Position += new Vector3(corner.X == 0f ? left : right, corner.Y == 0f ? bottom : top, 0f);
        }
    }
}
