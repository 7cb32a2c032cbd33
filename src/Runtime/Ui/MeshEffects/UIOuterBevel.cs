using System.Numerics;

namespace Brennik;

/// <summary>Surrounds a graphic with a highlight on one side and a shadow on the other.</summary>
public sealed class UIOuterBevel : LayerEffect
{
    /// <summary>The offsets of the layers from back to front, as fractions of the bevel.</summary>
    private static readonly (Vector2 Offset, bool IsHighlight)[] Layers =
    [
        (new(0.75f, -0.75f), false), (new(1f, 0.5f), false), (new(-0.5f, -1f), false), (new(-1f, 0.5f), true), (new(-0.5f, 1f), true),
    ];

    [Saved] private Color highlightColor = Color.White;
    [Saved] private Color shadowColor = Color.Black;
    [Saved] private Vector2 bevelDirectionAndDepth = Vector2.One;

    public Color HighlightColor { get => highlightColor; set => SetAndRebuild(ref highlightColor, value); }

    public Color ShadowColor { get => shadowColor; set => SetAndRebuild(ref shadowColor, value); }

    public Vector2 BevelDirectionAndDepth { get => bevelDirectionAndDepth; set => SetAndRebuild(ref bevelDirectionAndDepth, value); }

    protected override List<UiVertex> Modify(List<UiVertex> verts)
    {
        var count = verts.Count;
        foreach (var (fraction, isHighlight) in Layers)
        {
            var offset = fraction * bevelDirectionAndDepth;
            ApplyShadowZeroAlloc(verts, Color32.From(isHighlight ? highlightColor : shadowColor), verts.Count - count, verts.Count, offset.X, offset.Y);
        }
        return verts;
    }
}
