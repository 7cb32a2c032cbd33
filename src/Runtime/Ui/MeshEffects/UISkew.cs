using System.Numerics;
using System.Runtime.InteropServices;

namespace Brennik;

/// <summary>Distorts a graphic by moving its four corners; the vertices between them follow bilinearly.</summary>
public sealed class UISkew : TriangleStreamEffect
{
    [Saved] private SkewMode skewMode = SkewMode.FullRect;
    [Saved] private Vector2 lowerLeftOffset, lowerRightOffset, upperLeftOffset, upperRightOffset;

    /// <summary>Whose corners are moved: the rectangle's, or those of the mesh's bounds.</summary>
    public enum SkewMode { FullRect = 0, TextArea = 1 }

    public Vector2 UpperLeftOffset { get => upperLeftOffset; set => SetAndRebuild(ref upperLeftOffset, value); }

    public Vector2 UpperRightOffset { get => upperRightOffset; set => SetAndRebuild(ref upperRightOffset, value); }

    public Vector2 LowerLeftOffset { get => lowerLeftOffset; set => SetAndRebuild(ref lowerLeftOffset, value); }

    public Vector2 LowerRightOffset { get => lowerRightOffset; set => SetAndRebuild(ref lowerRightOffset, value); }

    protected override List<UiVertex> Modify(List<UiVertex> verts)
    {
        var bounds = EffectBounds.Of(this, verts, skewMode == SkewMode.FullRect);
        foreach (ref var vertex in CollectionsMarshal.AsSpan(verts))
        {
            var position = EffectBounds.Normalize(bounds, vertex.Position);
            var lower = Vector2.Lerp(lowerLeftOffset, lowerRightOffset, position.X);
            var upper = Vector2.Lerp(upperLeftOffset, upperRightOffset, position.X);
            vertex.Position += new Vector3(Vector2.Lerp(lower, upper, position.Y), 0f);
        }
        return verts;
    }
}
