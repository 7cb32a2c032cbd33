using System.Numerics;

namespace Engine;

/// <summary>A vertex of a UI mesh, with every channel that UI shaders may read.</summary>
[ScriptType("Engine.UI.UiVertex")]
public struct UiVertex
{
    [ScriptMember] public Vector3 Position;
    [ScriptMember] public Vector3 Normal;
    [ScriptMember] public Vector4 Tangent;
    [ScriptMember] public Color32 Color;
    [ScriptMember] public Vector4 Uv0;
    [ScriptMember] public Vector4 Uv1;
    [ScriptMember] public Vector4 Uv2;
    [ScriptMember] public Vector4 Uv3;

    /// <summary>White, facing the viewer.</summary>
    public static readonly UiVertex Simple = new()
    {
        Normal = -Vector3.UnitZ,
        Tangent = new Vector4(1f, 0f, 0f, -1f),
        Color = Color32.White,
    };

    /// <summary>The bounding rectangle of the vertices in x and y.</summary>
    public static Rect BoundsOf(ReadOnlySpan<UiVertex> vertices)
    {
        if (vertices.IsEmpty)
            return default;
        var min = vertices[0].Position;
        var max = min;
        foreach (ref readonly var vertex in vertices)
        {
            min = Vector3.Min(min, vertex.Position);
            max = Vector3.Max(max, vertex.Position);
        }
        return new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }
}
