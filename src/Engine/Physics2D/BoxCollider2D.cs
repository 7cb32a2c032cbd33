using System.Numerics;

namespace Engine;

/// <summary>A rectangular 2D collider, centred on its object.</summary>
[ScriptType("Engine.BoxCollider2D")]
public sealed class BoxCollider2D : Collider2D
{
    [Saved, ScriptMember] public Vector2 Size { get; set; } = Vector2.One;

    private protected override int CornerCount => 4;

    private protected override Vector2 Corner(int index) => Size * new Vector2(index < 2 ? -0.5f : 0.5f, index is 0 or 3 ? -0.5f : 0.5f);
}
