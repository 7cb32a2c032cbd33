using System.Numerics;

namespace Engine;

/// <summary>A 2D collider in the shape of a rectangle, centred on its offset.</summary>
[ScriptType("Engine.BoxCollider2D")]
public sealed class BoxCollider2D : Collider2D
{
    [Saved("size"), ScriptMember]
    public Vector2 Size { get; set; } = Vector2.One;

    private protected override void GetOutline(List<Vector2> outline)
    {
        var half = Size * 0.5f;
        outline.Add(-half);
        outline.Add(new Vector2(-half.X, half.Y));
        outline.Add(half);
        outline.Add(new Vector2(half.X, -half.Y));
    }
}
