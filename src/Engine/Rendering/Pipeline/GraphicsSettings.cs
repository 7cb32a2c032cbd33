namespace Engine;

/// <summary>Which render pipeline draws, and what holds for all of them.</summary>
public static class GraphicsSettings
{
    private static RenderPipeline? pipeline;
    private static bool isLocked;
    private static bool isOutdated;

    /// <summary>
    /// The pipeline in use; null leaves drawing to the built-in path. Setting it disposes the current pipeline at once,
    /// or, while cameras are rendering, when the last of them is done.
    /// </summary>
    public static RenderPipelineAsset? PipelineAsset
    {
        get;
        set
        {
            if (field == value && pipeline is { IsDisposed: false })
                return;
            field = value;
            isOutdated = pipeline is not null;
            if (!isLocked)
                DisposeOutdated();
        }
    }

    /// <summary>The pipeline object, made when it is first asked for.</summary>
    public static RenderPipeline? CurrentPipeline
    {
        get
        {
            if (isOutdated)
                return pipeline;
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

    /// <summary>Keeps the current pipeline object in use, whatever happens to the asset, until <see cref="UnlockPipeline"/>.</summary>
    internal static void LockPipeline() => isLocked = true;

    internal static void UnlockPipeline()
    {
        isLocked = false;
        DisposeOutdated();
    }

    private static void DisposeOutdated()
    {
        if (!isOutdated)
            return;
        var old = pipeline!;
        (pipeline, isOutdated) = (null, false);
        old.Dispose();
    }
}
