using System.Numerics;
using System.Runtime.InteropServices;

namespace Brennik;

/// <summary>The rectangle across which a mesh effect varies.</summary>
internal static class EffectBounds
{
    /// <summary>The graphic's rectangle, or else the bounds of its vertices.</summary>
    public static Rect Of(UiBehaviour effect, List<UiVertex> verts, bool isFullRect) =>
        isFullRect ? effect.RectTransform.Rect : UiVertex.BoundsOf(CollectionsMarshal.AsSpan(verts));

    /// <summary>A position as unclamped fractions from the lower left corner; a half along an axis without extent.</summary>
    public static Vector2 Normalize(in Rect bounds, Vector3 position) => new(
        bounds.Width == 0f ? 0.5f : (position.X - bounds.X) / bounds.Width,
        bounds.Height == 0f ? 0.5f : (position.Y - bounds.Y) / bounds.Height);
}
