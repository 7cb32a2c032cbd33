using System.Numerics;

namespace SrpEngine;

/// <summary>Packs small values into bit fields that shaders unpack. Nothing is clamped: a value that is too large overflows into the next field.</summary>
public static class Packing
{
    public static int Pack1616To32((int x, int y) data) => (data.x & 0xffff) << 16 | data.y & 0xffff;

    public static (int x, int y) UnPack32To1616(int data) => (data >>> 16, data & 0xffff);

    public static uint BitFieldExtract(uint data, int offset, int numBits) => data >> offset & Mask(numBits);

    /// <summary>Quantises a value from 0 to 1 to an integer with this many bits.</summary>
    public static int UnpackInt(float f, int numBits) => (int)(f * Mask(numBits) + 0.5);

    public static uint PackFloatToUInt(float src, int offset, int numBits) => (uint)(src * Mask(numBits) + 0.5) << offset;

    public static float UnpackUIntToFloat(uint src, int offset, int numBits) => BitFieldExtract(src, offset, numBits) * (1f / Mask(numBits));

    public static uint PackToR10G10B10A2(Vector4 rgba) => PackFloatToUInt(rgba.X, 0, 10)
        | PackFloatToUInt(rgba.Y, 10, 10)
        | PackFloatToUInt(rgba.Z, 20, 10)
        | PackFloatToUInt(rgba.W, 30, 2);

    public static Vector4 UnpackFromR10G10B10A2(uint rgba) =>
        new((rgba & 1023) / 1023f, (rgba >> 10 & 1023) / 1023f, (rgba >> 20 & 1023) / 1023f, (rgba >> 30) / 3f);

    /// <summary>Hemi-octahedral encoding of a direction with positive z.</summary>
    public static Vector2 PackNormalHemiOctEncode(Vector3 n)
    {
        n /= MathF.Abs(n.X) + MathF.Abs(n.Y) + MathF.Abs(n.Z);
        return new Vector2(n.X + n.Y, n.X - n.Y);
    }

    public static Vector3 UnpackNormalHemiOctEncode(Vector2 f)
    {
        var t = new Vector2(f.X + f.Y, f.X - f.Y) * 0.5f;
        return new Vector3(t, 1f - MathF.Abs(t.X) - MathF.Abs(t.Y)).Normalized();
    }

    private static uint Mask(int bits) => (1u << bits) - 1;
}
