using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>What a shader knows of the object that it draws. The same as InstanceData in scene.glsl.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct InstanceData
{
    public const int MaxLights = 8;

    /// <summary>The first three rows of the matrix to the world.</summary>
    public Vector4 Row0, Row1, Row2;

    public Vector4 LightmapScaleOffset;

    /// <summary>Up to eight lights, a byte each.</summary>
    public uint Lights0, Lights1;

    public uint LightCount;

    /// <summary>1 if the main light reaches the object, 2 if shadows don't fall on it.</summary>
    public uint MainLight;

    public void SetLocalToWorld(in Matrix4 m)
    {
        Row0 = new Vector4(m.M00, m.M01, m.M02, m.M03);
        Row1 = new Vector4(m.M10, m.M11, m.M12, m.M13);
        Row2 = new Vector4(m.M20, m.M21, m.M22, m.M23);
    }
}
