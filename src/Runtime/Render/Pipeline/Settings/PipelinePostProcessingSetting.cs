namespace SrpEngine;

/// <summary>Which post-processing effects run.</summary>
[ScriptOpen]
[Saved]
public sealed class PipelinePostProcessingSetting
{
    /// <summary>For the main camera.</summary>
    public PostProcessingFlag scenePostProcessing;

    /// <summary>For cameras of the UI.</summary>
    public PostProcessingFlag uiPostProcessing;
    public RtDimensionSize bloomPrefilterSize = RtDimensionSize.Full;
    public ColorRtForamt bloomPyramidFormat = ColorRtForamt.RGB111110Float;

    /// <summary>The number of downsampling steps in the bloom pyramid.</summary>
    public int bloomPyramidSize = 8;

    [Flags]
    public enum PostProcessingFlag
    {
        None = 0,
        Bloom = 1,
        DepthOfField = 2,
        ColorLut = 4,
        Distortion = 8,
        AmbientOcclusion = 16,
        RadiaBlur = 32,
        MotionBlur = 64,
    }

    /// <summary>True if any effect is allowed for the camera that is drawn.</summary>
    public bool IsOpenPostProcessing(PipelineContext context) => GetMask(context) != PostProcessingFlag.None;

    public bool IsOpenPostComponent(PipelineContext context, PostProcessingFlag flag) => (GetMask(context) & flag) != 0;

    private PostProcessingFlag GetMask(PipelineContext context) => context.cameraTag switch
    {
        CameraTag.MainCamera or CameraTag.SceneCamera => scenePostProcessing,
        CameraTag.UICamera or CameraTag.UISceneCamera => uiPostProcessing,
        _ => PostProcessingFlag.None,
    };
}
