namespace SrpEngine;

/// <summary>Sizes, formats and the quality level of what the pipeline draws.</summary>
[ScriptOpen]
[Saved]
public sealed class PipelineQualitySetting
{
    public SRPQualityLevel qualityLevel = SRPQualityLevel.Perfect;

    /// <summary>Intermediate colour targets use an HDR format.</summary>
    public bool isHDR;
    public ColorRtForamt hdrColorFormat = ColorRtForamt.DefaultHDR;
    public ColorRtForamt colorFormat = ColorRtForamt.Default;
    public ShaderQuality shaderQuality = ShaderQuality.Default;

    /// <summary>How many top mip levels of textures are skipped; read when the pipeline starts.</summary>
    public MasterTextureLimit masterTextureLimit = MasterTextureLimit.FullRes;
    public RtDimensionSize mainCameraResolution = RtDimensionSize.Full;

    /// <summary>Transparents are drawn into a separate low-resolution target if this is below the main camera's resolution.</summary>
    public RtDimensionSize mainCameraTransparentResolution = RtDimensionSize.Full;
    public RtDimensionSize uiCameraResolution = RtDimensionSize.Full;

    /// <summary>0 counts as 32.</summary>
    public DepthBit mainCameraDepthBit = DepthBit.DepthStencil32;
    public DepthBit copyDepthBit = DepthBit.DepthStencil32;

    /// <summary>0 counts as 32.</summary>
    public DepthBit uiCameraDepthBit = DepthBit.DepthStencil32;

    /// <summary>Shows everything that the best level shows, whatever the level is.</summary>
    public bool useHighQualityLevel;

    public enum MasterTextureLimit { FullRes = 0, HalfRes = 1, QuarterRes = 2 }
}
