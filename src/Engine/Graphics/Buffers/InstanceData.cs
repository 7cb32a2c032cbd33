using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The per-instance data of a draw. Its layout matches InstanceData in scene.glsl.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct InstanceData
{
    public const int MaxLights = 8;

    /// <summary>The first three rows of the local-to-world matrix.</summary>
    public Vector4 Row0, Row1, Row2;

    public Vector4 LightmapScaleOffset;

    /// <summary>Up to eight light indices, a byte each.</summary>
    public uint Lights0, Lights1;

    public uint LightCount;

    /// <summary>0 if the main light doesn't reach the object, 1 if it does, 2 if it does and the object receives no shadows.</summary>
    public uint MainLight;

    public void SetLocalToWorld(in Matrix4 m)
    {
        Row0 = new Vector4(m.M00, m.M01, m.M02, m.M03);
        Row1 = new Vector4(m.M10, m.M11, m.M12, m.M13);
        Row2 = new Vector4(m.M20, m.M21, m.M22, m.M23);
    }
}
