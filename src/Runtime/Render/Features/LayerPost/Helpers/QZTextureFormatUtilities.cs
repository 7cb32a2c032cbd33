namespace QZPostProcessing;

/// <summary>Tells the layer post stack which render texture formats the GPU has.</summary>
public static class QZTextureFormatUtilities
{
    public static bool IsSupported(this RenderTextureFormat format) => SrpEngine.RenderTextures.SupportsRenderTextureFormat(format);
}
