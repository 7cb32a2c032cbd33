namespace SrpEngine;

/// <summary>The colour formats that settings can ask for; the numbers are those of <see cref="RenderTextureFormat"/>.</summary>
public enum ColorRtForamt
{
    DefaultHDR = RenderTextureFormat.DefaultHDR,
    RGB111110Float = RenderTextureFormat.RGB111110Float,
    ARGBHalf = RenderTextureFormat.ARGBHalf,
    Default = RenderTextureFormat.Default,
    RGB565 = RenderTextureFormat.RGB565,
    RHalf = RenderTextureFormat.RHalf,
    RFloat = RenderTextureFormat.RFloat,
}
