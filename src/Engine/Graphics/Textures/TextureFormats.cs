using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Maps texture formats to OpenGL's.</summary>
public static class TextureFormats
{
    /// <summary>Whether textures of this format can be created and drawn.</summary>
    public static bool IsSupported(TextureFormat format) => BytesPerTexel(format) > 0;

    /// <summary>Size of one texel; 0 for formats that can't be drawn.</summary>
    public static int BytesPerTexel(TextureFormat format) => format switch
    {
        TextureFormat.Alpha8 or TextureFormat.R8 => 1,
        TextureFormat.R16 or TextureFormat.RG16 or TextureFormat.RHalf or TextureFormat.RGB565 => 2,
        TextureFormat.RGB24 => 3,
        TextureFormat.RGBA32 or TextureFormat.ARGB32 or TextureFormat.BGRA32 or TextureFormat.RGHalf or TextureFormat.RFloat => 4,
        TextureFormat.RGBAHalf or TextureFormat.RGFloat => 8,
        TextureFormat.RGBAFloat => 16,
        _ => 0,
    };

    internal static (SizedInternalFormat Internal, PixelFormat Format, PixelType Type) ToGl(TextureFormat format, bool linear) => format switch
    {
        TextureFormat.Alpha8 or TextureFormat.R8 => (SizedInternalFormat.R8, PixelFormat.Red, PixelType.UnsignedByte),
        TextureFormat.R16 => (SizedInternalFormat.R16, PixelFormat.Red, PixelType.UnsignedShort),
        TextureFormat.RG16 => (SizedInternalFormat.RG8, PixelFormat.RG, PixelType.UnsignedByte),
        TextureFormat.RHalf => (SizedInternalFormat.R16f, PixelFormat.Red, PixelType.HalfFloat),
        TextureFormat.RGB565 => ((SizedInternalFormat)GLEnum.Rgb565, PixelFormat.Rgb, PixelType.UnsignedShort565),
        TextureFormat.RGB24 => ((SizedInternalFormat)(linear ? GLEnum.Rgb8 : GLEnum.Srgb8), PixelFormat.Rgb, PixelType.UnsignedByte),
        TextureFormat.RGBA32 => (Rgba8(linear), PixelFormat.Rgba, PixelType.UnsignedByte),
        TextureFormat.BGRA32 => (Rgba8(linear), PixelFormat.Bgra, PixelType.UnsignedByte),
        // The first byte is alpha, which is BGRA packed into one integer.
        TextureFormat.ARGB32 => (Rgba8(linear), PixelFormat.Bgra, PixelType.UnsignedInt8888),
        TextureFormat.RGHalf => (SizedInternalFormat.RG16f, PixelFormat.RG, PixelType.HalfFloat),
        TextureFormat.RFloat => (SizedInternalFormat.R32f, PixelFormat.Red, PixelType.Float),
        TextureFormat.RGBAHalf => (SizedInternalFormat.Rgba16f, PixelFormat.Rgba, PixelType.HalfFloat),
        TextureFormat.RGFloat => (SizedInternalFormat.RG32f, PixelFormat.RG, PixelType.Float),
        TextureFormat.RGBAFloat => (SizedInternalFormat.Rgba32f, PixelFormat.Rgba, PixelType.Float),
        _ => throw new NotSupportedException($"Textures of the format {format} are not supported."),
    };

    private static SizedInternalFormat Rgba8(bool linear) => linear ? SizedInternalFormat.Rgba8 : SizedInternalFormat.Srgb8Alpha8;
}
