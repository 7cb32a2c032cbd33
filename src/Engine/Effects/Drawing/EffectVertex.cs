using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>A packed vertex of a particle or trail, in world space.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct EffectVertex
{
    public Vector3 Position;

    /// <summary>Three signed normalised bytes.</summary>
    public uint Normal;

    /// <summary>RGBA bytes in linear space.</summary>
    public uint Color;

    /// <summary>Two unsigned normalised shorts.</summary>
    public uint Uv;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Set(Vector3 position, uint normal, uint color, uint uv)
    {
        Position = position;
        Normal = normal;
        Color = color;
        Uv = uv;
    }

    public static uint PackNormal(Vector3 normal) =>
        (byte)(sbyte)(normal.X * sbyte.MaxValue) | (uint)(byte)(sbyte)(normal.Y * sbyte.MaxValue) << 8 | (uint)(byte)(sbyte)(normal.Z * sbyte.MaxValue) << 16;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static uint PackColor(Vector4 color)
    {
        var scaled = Vector4.ClampNative(color, Vector4.Zero, Vector4.One) * byte.MaxValue + new Vector4(0.5f);
        var channels = Vector128.ConvertToInt32Native(scaled.AsVector128()).AsByte();
        return Vector128.Shuffle(channels, Vector128.Create((byte)0, 4, 8, 12, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0)).AsUInt32().ToScalar();
    }

    public static uint PackUv(float u, float v) => (uint)(int)(u * ushort.MaxValue + 0.5f) | (uint)(int)(v * ushort.MaxValue + 0.5f) << 16;

    /// <summary>The u of one packed coordinate with the v of another.</summary>
    public static uint CombineUv(uint forU, uint forV) => (forU & 0xffff) | (forV & 0xffff0000);
}
