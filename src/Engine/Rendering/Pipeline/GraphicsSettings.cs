namespace Engine;

/// <summary>Which render pipeline draws, and what holds for all of them.</summary>
public static class GraphicsSettings
{
    private static RenderPipeline? pipeline;

    /// <summary>
    /// The pipeline in use; null leaves drawing to the built-in path. Setting it ends the present pipeline inside the call.
    /// </summary>
    public static RenderPipelineAsset? PipelineAsset
    {
        get;
        set
        {
            if (field == value && pipeline is { IsDisposed: false })
                return;
            field = value;
            var old = pipeline;
            pipeline = null;
            old?.Dispose();
        }
    }

    /// <summary>The pipeline object, made when it is first asked for.</summary>
    public static RenderPipeline? CurrentPipeline
    {
        get
        {
            if (PipelineAsset == null)
                return null;
            if (pipeline is null or { IsDisposed: true })
                pipeline = PipelineAsset!.CreatePipeline();
            return pipeline;
        }
    }

    /// <summary>Colours in textures and materials are sRGB-encoded; shaders work in linear space.</summary>
    public static bool IsLinearColorSpace => true;

    /// <summary>Written by pipelines; draws are always batched where they can be.</summary>
    public static bool UsePipelineBatching { get; set; } = true;

    /// <summary>Written by pipelines; intensities always multiply the light.</summary>
    public static bool LightsUseLinearIntensity { get; set; } = true;
}
