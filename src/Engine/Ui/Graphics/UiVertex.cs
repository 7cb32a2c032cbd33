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

    /// <summary>A vertex between two others, with the colour that shaders, which interpolate linear colours, show there.</summary>
    public static UiVertex Lerp(in UiVertex a, in UiVertex b, float weight) => new()
    {
        Position = Vector3.Lerp(a.Position, b.Position, weight),
        Normal = Vector3.Lerp(a.Normal, b.Normal, weight),
        Tangent = Vector4.Lerp(a.Tangent, b.Tangent, weight),
        Color = a.Color == b.Color ? a.Color : Color32.From(Engine.Color.Lerp(a.Color.ToColor().ToLinear(), b.Color.ToColor().ToLinear(), weight).ToSrgb()),
        Uv0 = Vector4.Lerp(a.Uv0, b.Uv0, weight),
        Uv1 = Vector4.Lerp(a.Uv1, b.Uv1, weight),
        Uv2 = Vector4.Lerp(a.Uv2, b.Uv2, weight),
        Uv3 = Vector4.Lerp(a.Uv3, b.Uv3, weight),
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
