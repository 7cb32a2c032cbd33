/*
 * Turns a fraction of the camera's size and a wanted format into descriptors, and some of those
 * into temporary textures, which the caller must release. Overloads that take an RtDimensionSize
 * read the current camera's size from Cameras, so they are valid only once that is set; those with
 * width and height don't. Colour formats from the quality settings pass through
 * GetRenderTextureFormat, which adjusts for alpha first and for device support second.
 */
namespace SrpEngine;

/// <summary>Builds render texture descriptors from the quality settings, and takes temporary textures from the pool.</summary>
public static class RenderTextures
{
    /// <summary>Width of the textures that hold lists.</summary>
    private const int ListWidth = 2048;

    /// <summary>
    /// Used for cameras that are neither main nor UI camera, and where the setting is 0.
    /// </summary>
    private const int DefaultDepthBits = 32;

    /// <summary>
    /// Answers already obtained from GraphicsCapabilities, kept until ClearSystemInfoCache is
    /// called.
    /// </summary>
    [OutlivesRestart] private static readonly Dictionary<RenderTextureFormat, bool> m_RenderTextureFormatSupport = [];

    /// <summary>A fraction of the current camera's render target.</summary>
    public static void GetRenderTextureSize(RtDimensionSize size, out int width, out int height) =>
        (width, height) = size.Of(Cameras.cameraWidth, Cameras.camerHeight);

    /// <summary>
    /// Ignores the HDR settings. The 0 means that the texture brings no depth buffer of its own.
    /// </summary>
    public static RenderTextureDescriptor GetColorRtDescriptor(PipelineContext context, RtDimensionSize size, bool needAlpha) =>
        Describe(size, GetRenderTextureFormat(context.quality.colorFormat, needAlpha), 0);

    /// <summary>Describes a colour target that is HDR if both the quality settings and the camera allow it.</summary>
    public static RenderTextureDescriptor GetHDRColorRtDescriptor(PipelineContext context, RtDimensionSize size, bool needAlpha)
    {
        var quality = context.quality;
        // Without a camera, the quality setting alone decides.
        var isHdr = quality.isHDR && (context.camera == null || context.camera.AllowHdr);
        return Describe(size, GetRenderTextureFormat(isHdr ? quality.hdrColorFormat : quality.colorFormat, needAlpha), 0);
    }

    public static RenderTextureDescriptor GetDepthRtDescriptor(PipelineContext context, int depthBufferBits) =>
        GetDepthRtDescriptor(context, RtDimensionSize.Full, depthBufferBits);

    public static RenderTextureDescriptor GetDepthRtDescriptor(PipelineContext context, RtDimensionSize size, int depthBufferBits) =>
        Describe(size, RenderTextureFormat.Depth, depthBufferBits);

    /// <summary>
    /// Takes the size as given, which lets the intermediate depth texture match its colour texture
    /// exactly.
    /// </summary>
    public static RenderTextureDescriptor GetDepthRtDescriptor(PipelineContext context, int width, int height, int depthBufferBits) =>
        new(width, height, RenderTextureFormat.Depth, depthBufferBits);

    /// <summary>Depth that compute shaders can write.</summary>
    public static RenderTextureDescriptor GetGPUDepthRtDescriptor(PipelineContext context, RtDimensionSize size, int depthBufferBits)
    {
        GetRenderTextureSize(size, out var width, out var height);
        return GetGPUDepthRtDescriptor(context, width, height, depthBufferBits);
    }

    /// <inheritdoc cref="GetGPUDepthRtDescriptor(PipelineContext, RtDimensionSize, int)"/>
    public static RenderTextureDescriptor GetGPUDepthRtDescriptor(PipelineContext context, int width, int height, int depthBufferBits) =>
        new(width, height, RenderTextureFormat.RFloat, depthBufferBits) { RandomWrite = true };

    /// <summary>A texture that compute shaders write to, in a format that they can.</summary>
    public static RenderTextureDescriptor GetRWRtDescriptor(int width, int height, RenderTextureFormat format) =>
        new(width, height, GraphicsCapabilities.SupportsRandomWrite(format) ? format : RenderTextureFormat.RFloat) { RandomWrite = true };

    /// <summary>A random-write texture with at least one texel for each list element.</summary>
    public static RenderTexture GetRWTexture(int count, string name, RenderTextureFormat format) =>
        GetRWTexture(ListWidth, count / ListWidth + 1, name, format);

    /// <summary>
    /// For lists, the overload above passes 2048 columns and count / 2048 + 1 rows. Thus 0 or 2047
    /// elements give 1 row and 2048 give 2, so the height is never zero.
    /// </summary>
    public static RenderTexture GetRWTexture(int width, int height, string name, RenderTextureFormat format)
    {
        // The texture may come back as RFloat if the device can't write the wanted format at
        // random, so don't assume the format passed in.
        var texture = RenderTexture.GetTemporary(GetRWRtDescriptor(width, height, format));
        texture.Name = name;
        texture.WrapMode = TextureWrapMode.Clamp;
        // Point filtering keeps neighbouring texels, which may be separate list elements, from
        // being blended.
        texture.FilterMode = FilterMode.Point;
        return texture;
    }

    public static RenderTexture GetTemporary(RtDimensionSize size, int depthBufferBits, RenderTextureFormat format) =>
        RenderTexture.GetTemporary(Describe(size, format, depthBufferBits));

    public static void ReleaseTemporary(RenderTexture? texture) => RenderTexture.ReleaseTemporary(texture);

    /// <summary>The format that comes closest to the one asked for.</summary>
    public static RenderTextureFormat GetRenderTextureFormat(ColorRtForamt format, bool isNeedAlpha)
    {
        // This comes before the support check so that the replacement is checked too.
        // RGB111110Float with alpha becomes ARGBHalf, and then Default if ARGBHalf isn't
        // supported.
        if (isNeedAlpha)
        {
            format = format switch
            {
                ColorRtForamt.DefaultHDR or ColorRtForamt.RGB111110Float => ColorRtForamt.ARGBHalf,
                ColorRtForamt.RGB565 => ColorRtForamt.Default,
                _ => format,
            };
        }
        // The cast works by number, so members of ColorRtForamt must have the same values as their
        // counterparts in RenderTextureFormat.
        if (!SupportsRenderTextureFormat((RenderTextureFormat)format))
        {
            // One replacement at most; a format without an entry is returned unchanged.
            format = format switch
            {
                ColorRtForamt.ARGBHalf or ColorRtForamt.RGB565 => ColorRtForamt.Default,
                ColorRtForamt.RGB111110Float => ColorRtForamt.DefaultHDR,
                ColorRtForamt.RHalf => ColorRtForamt.RFloat,
                _ => format,
            };
        }
        return (RenderTextureFormat)format;
    }

    public static bool SupportsRenderTextureFormat(RenderTextureFormat format)
    {
        // Asks the device only once per format, and remembers a negative answer as well.
        if (!m_RenderTextureFormatSupport.TryGetValue(format, out var isSupported))
            m_RenderTextureFormatSupport[format] = isSupported = GraphicsCapabilities.Supports(format);
        return isSupported;
    }

    /// <summary>
    /// The next query for each format goes to GraphicsCapabilities again.
    /// </summary>
    public static void ClearSystemInfoCache() => m_RenderTextureFormatSupport.Clear();

    /// <summary>Bits of the depth texture that the camera draws with.</summary>
    public static int GetDepthBit(PipelineContext context)
    {
        // The main camera's setting wins if a camera is both.
        var asked = context.isMainCamera ? (int)context.quality.mainCameraDepthBit
            : context.isUIcamera ? (int)context.quality.uiCameraDepthBit
            : 0;
        // The 1×1 descriptor only serves to work out the stored bits; no texture is created. A
        // setting of 0 is treated as a request for 32. PrepareIntermediates has the result
        // compared with the depth texture's DepthBits, and a difference replaces that texture.
        return new RenderTextureDescriptor(1, 1, RenderTextureFormat.Depth, asked != 0 ? asked : DefaultDepthBits).StoredDepthBits;
    }

    private static RenderTextureDescriptor Describe(RtDimensionSize size, RenderTextureFormat format, int depthBits)
    {
        // Depends on the current camera: the same fraction gives another size once Cameras holds
        // other dimensions.
        GetRenderTextureSize(size, out var width, out var height);
        return new RenderTextureDescriptor(width, height, format, depthBits);
    }
}
