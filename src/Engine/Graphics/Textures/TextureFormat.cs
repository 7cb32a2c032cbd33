namespace Engine;

/// <summary>How the texels of a texture are stored. Not every format that can be named can be drawn: see <see cref="TextureFormats.IsSupported"/>.</summary>
[ScriptType("Engine.TextureFormat")]
public enum TextureFormat
{
    Alpha8, ARGB4444, RGB24, RGBA32, ARGB32, RGB565, R16, DXT1, DXT5, RGBA4444, BGRA32,
    RHalf, RGHalf, RGBAHalf, RFloat, RGFloat, RGBAFloat, BC6H, BC7, DXT5Crunched,
    PVRTC_RGB2, PVRTC_RGBA2, PVRTC_RGB4, PVRTC_RGBA4, ETC2_RGB, ETC2_RGBA1, ETC2_RGBA8,
    ASTC_4x4, ASTC_5x5, ASTC_6x6, ASTC_8x8, ASTC_10x10, ASTC_12x12,
    ASTC_HDR_4x4, ASTC_HDR_5x5, ASTC_HDR_6x6, ASTC_HDR_8x8, ASTC_HDR_10x10, ASTC_HDR_12x12,
    R8, RG16,
}
