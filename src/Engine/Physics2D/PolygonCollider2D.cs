using System.Numerics;

namespace Engine;

/// <summary>A 2D collider of any simple polygon, convex or not.</summary>
[ScriptType("Engine.PolygonCollider2D")]
public sealed class PolygonCollider2D : Collider2D
{
    /// <summary>The corners in the object's local space, in either winding order.</summary>
    [Saved, ScriptMember] public Vector2[] Points { get; set => field = value ?? []; } = [];

    private protected override int CornerCount => Points.Length;

    private protected override Vector2 Corner(int index) => Points[index];
}
