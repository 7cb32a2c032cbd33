using System.Numerics;
using System.Runtime.InteropServices;

namespace Brennik;

/// <summary>Embosses the graphic on its object: edges on one side get a highlight, those on the other a shadow.</summary>
public sealed class UIInnerBevel : TriangleStreamEffect
{
    /// <summary>Units of bevel depth in one UV unit.</summary>
    private const float DepthPerUv = 500f;

    [Saved] private Color highlightColor = Color.White;
    [Saved] private ColorModeEnum highlightColorMode;
    [Saved] private Color shadowColor = Color.Black;
    [Saved] private ColorModeEnum shadowColorMode;
    [Saved] private Vector2 bevelDirectionAndDepth = Vector2.One;

    private UIMaterialEffect? materialEffect;

    public Color HighlightColor { get => highlightColor; set => RefreshIf(EffectProperty.Set(ref highlightColor, value)); }

    public ColorModeEnum HighlightColorMode { get => highlightColorMode; set => RefreshIf(EffectProperty.Set(ref highlightColorMode, value)); }

    public Color ShadowColor { get => shadowColor; set => RefreshIf(EffectProperty.Set(ref shadowColor, value)); }

    public ColorModeEnum ShadowColorMode { get => shadowColorMode; set => RefreshIf(EffectProperty.Set(ref shadowColorMode, value)); }

    public Vector2 BevelDirectionAndDepth { get => bevelDirectionAndDepth; set => RefreshIf(EffectProperty.Set(ref bevelDirectionAndDepth, value)); }

    protected override void OnCreate() => Refresh();

    protected override void OnEnable()
    {
        base.OnEnable();
        Refresh();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // An object that is being destroyed accepts no new effect component.
        if (materialEffect != null)
            Refresh();
    }

    // The tangent carries the quad's two edge directions in UV space, so the bevel also works on sprites that an atlas has rotated.
    protected override List<UiVertex> Modify(List<UiVertex> verts)
    {
        var stream = CollectionsMarshal.AsSpan(verts);
        for (var first = 0; first + 2 < stream.Length; first += VerticesPerQuad)
        {
            var quad = stream.Slice(first, Math.Min(VerticesPerQuad, stream.Length - first));
            var along = (quad[1].Uv0 - quad[0].Uv0).Normalized();
            var across = (quad[1].Uv0 - quad[2].Uv0).Normalized();
            // One corner of an overlay's coordinates is zero too, and must stay so, as must the bounds that an outline keeps there.
            var hasOverlay = !(quad[0].Uv1.IsNear(Vector4.Zero) && quad[2].Uv1.IsNear(Vector4.Zero) && quad[0].Uv2.IsNear(Vector4.Zero));
            foreach (ref var vertex in quad)
            {
                vertex.Tangent = new Vector4(along.X, along.Y, across.X, across.Y);
                if (!hasOverlay)
                    vertex.Uv1 = new Vector4(1f, 1f, 0f, 0f);
            }
        }
        return verts;
    }

    private void RefreshIf(bool hasChanged)
    {
        if (hasChanged)
            Refresh();
    }

    private void Refresh()
    {
        var effect = UIMaterialEffect.Of(this, ref materialEffect);
        effect.Apply(effect.MaterialKey with
        {
            EnableInnerBevel = Enabled && !IsDying,
            HighlightColor = highlightColor,
            HighlightColorMode = highlightColorMode,
            ShadowColor = shadowColor,
            ShadowColorMode = shadowColorMode,
            HighlightOffset = bevelDirectionAndDepth / DepthPerUv,
        });
    }
}
