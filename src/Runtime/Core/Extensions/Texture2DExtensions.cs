namespace Brennik;

/// <summary>Tells whether a texture has an alpha channel.</summary>
public static class Texture2DExtensions
{
    /// <summary>Whether the texture's format stores an alpha channel.</summary>
    public static bool HasAlpha(this Texture2D texture) => HasAlpha(texture.Format);

    internal static bool HasAlpha(TextureFormat format) => format is
        TextureFormat.Alpha8 or TextureFormat.ARGB4444 or TextureFormat.RGBA4444 or
        TextureFormat.RGBA32 or TextureFormat.ARGB32 or TextureFormat.BGRA32 or
        TextureFormat.DXT5 or TextureFormat.DXT5Crunched or TextureFormat.RGBAHalf or TextureFormat.RGBAFloat or
        TextureFormat.BC6H or TextureFormat.BC7 or TextureFormat.PVRTC_RGBA2 or TextureFormat.PVRTC_RGBA4 or
        TextureFormat.ETC2_RGBA1 or TextureFormat.ETC2_RGBA8 or
        TextureFormat.ASTC_4x4 or TextureFormat.ASTC_5x5 or TextureFormat.ASTC_6x6 or
        TextureFormat.ASTC_8x8 or TextureFormat.ASTC_10x10 or TextureFormat.ASTC_12x12;
}
