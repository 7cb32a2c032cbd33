using System.Numerics;

namespace Engine;

/// <summary>A corner of a UI mesh with everything that its shaders may read.</summary>
[ScriptType("Engine.UiVertex")]
public struct UiVertex
{
    public Vector3 Position;
    public Vector3 Normal;
    public Vector4 Tangent;
    public Color32 Color;
    public Vector4 Uv0;
    public Vector4 Uv1;
    public Vector4 Uv2;
    public Vector4 Uv3;

    /// <summary>White, facing the viewer.</summary>
    public static readonly UiVertex Simple = new()
    {
        Normal = -Vector3.UnitZ,
        Tangent = new Vector4(1f, 0f, 0f, -1f),
        Color = Color32.White,
    };
}
