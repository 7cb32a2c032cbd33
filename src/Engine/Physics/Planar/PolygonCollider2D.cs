using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Engine;

/// <summary>A 2D collider in the shape of a simple polygon, which may be concave.</summary>
[ScriptType("Engine.PolygonCollider2D")]
public sealed class PolygonCollider2D : Collider2D
{
    /// <summary>The vertices in local space, in either winding order.</summary>
    [Saved("points"), ScriptMember, AllowNull]
    public Vector2[] Points { get; set; } = [];

    private protected override void GetOutline(List<Vector2> outline) => outline.AddRange(Points.AsSpan());
}
