using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Converts single texels between colours and the uncompressed formats.</summary>
internal static class TexelCodec
{
    public static void Write(Span<byte> data, TextureFormat format, int index, Color c)
    {
        switch (format)
        {
            case TextureFormat.RGBA32:
                MemoryMarshal.Cast<byte, Color32>(data)[index] = Color32.From(c);
                break;
            case TextureFormat.ARGB32 or TextureFormat.BGRA32 or TextureFormat.RGB24:
                var bytes = Color32.From(c);
                var at = data[(index * TextureFormats.BytesPerTexel(format))..];
                if (format == TextureFormat.ARGB32)
                    (at[0], at[1], at[2], at[3]) = (bytes.A, bytes.R, bytes.G, bytes.B);
                else if (format == TextureFormat.BGRA32)
                    (at[0], at[1], at[2], at[3]) = (bytes.B, bytes.G, bytes.R, bytes.A);
                else
                    (at[0], at[1], at[2]) = (bytes.R, bytes.G, bytes.B);
                break;
            case TextureFormat.Alpha8:
                data[index] = Color32.From(c).A;
                break;
            case TextureFormat.R8:
                data[index] = Color32.From(c).R;
                break;
            case TextureFormat.RFloat:
                MemoryMarshal.Cast<byte, float>(data)[index] = c.R;
                break;
            case TextureFormat.RGBAHalf:
                var halves = MemoryMarshal.Cast<byte, Half>(data)[(index * 4)..];
                (halves[0], halves[1], halves[2], halves[3]) = ((Half)c.R, (Half)c.G, (Half)c.B, (Half)c.A);
                break;
            case TextureFormat.RG16:
                (data[index * 2], data[index * 2 + 1]) = (Color32.From(c).R, Color32.From(c).G);
                break;
            case TextureFormat.R16:
                MemoryMarshal.Cast<byte, ushort>(data)[index] = (ushort)Quantize(c.R, ushort.MaxValue);
                break;
            case TextureFormat.RGB565:
                MemoryMarshal.Cast<byte, ushort>(data)[index] = (ushort)(Quantize(c.R, 31) << 11 | Quantize(c.G, 63) << 5 | Quantize(c.B, 31));
                break;
            case TextureFormat.RHalf:
                MemoryMarshal.Cast<byte, Half>(data)[index] = (Half)c.R;
                break;
            case TextureFormat.RGHalf:
                var pair = MemoryMarshal.Cast<byte, Half>(data)[(index * 2)..];
                (pair[0], pair[1]) = ((Half)c.R, (Half)c.G);
                break;
            case TextureFormat.RGFloat:
                MemoryMarshal.Cast<byte, Vector2>(data)[index] = new Vector2(c.R, c.G);
                break;
            case TextureFormat.RGBAFloat:
                MemoryMarshal.Cast<byte, Color>(data)[index] = c;
                break;
            default:
                throw new NotSupportedException($"Texels of the format {format} can't be set one by one.");
        }
    }

    public static Color Read(ReadOnlySpan<byte> data, TextureFormat format, int index)
    {
        var at = data[(index * Math.Max(TextureFormats.BytesPerTexel(format), 1))..];
        return format switch
        {
            TextureFormat.RGBA32 => new Color32(at[0], at[1], at[2], at[3]).ToColor(),
            TextureFormat.ARGB32 => new Color32(at[1], at[2], at[3], at[0]).ToColor(),
            TextureFormat.BGRA32 => new Color32(at[2], at[1], at[0], at[3]).ToColor(),
            TextureFormat.RGB24 => new Color32(at[0], at[1], at[2], 255).ToColor(),
            TextureFormat.Alpha8 => new Color(1f, 1f, 1f, at[0] / 255f),
            TextureFormat.R8 => new Color(at[0] / 255f, 0f, 0f),
            TextureFormat.RFloat => new Color(MemoryMarshal.Read<float>(at), 0f, 0f),
            TextureFormat.RG16 => new Color(at[0] / 255f, at[1] / 255f, 0f),
            TextureFormat.R16 => new Color(MemoryMarshal.Read<ushort>(at) / (float)ushort.MaxValue, 0f, 0f),
            TextureFormat.RGB565 => Unpack565(MemoryMarshal.Read<ushort>(at)),
            TextureFormat.RHalf => new Color((float)MemoryMarshal.Read<Half>(at), 0f, 0f),
            TextureFormat.RGHalf => new Color((float)MemoryMarshal.Read<Half>(at), (float)MemoryMarshal.Read<Half>(at[2..]), 0f),
            TextureFormat.RGFloat => new Color(MemoryMarshal.Read<float>(at), MemoryMarshal.Read<float>(at[4..]), 0f),
            TextureFormat.RGBAHalf => Halves(MemoryMarshal.Cast<byte, Half>(at)),
            TextureFormat.RGBAFloat => MemoryMarshal.Read<Color>(at),
            _ => throw new NotSupportedException($"Texels of the format {format} can't be read one by one."),
        };
    }

    private static int Quantize(float value, int steps) => Maths.RoundToInt(Math.Clamp(value, 0f, 1f) * steps);

    private static Color Unpack565(int bits) => new((bits >> 11) / 31f, (bits >> 5 & 63) / 63f, (bits & 31) / 31f);

    private static Color Halves(ReadOnlySpan<Half> h) => new((float)h[0], (float)h[1], (float)h[2], (float)h[3]);
}
