namespace SrpEngine;

/// <summary>Draws the cameras of a frame; black while the render engine doesn't run.</summary>
public sealed class QelRenderPipeline(QelRenderPipelineAsset pipelineAsset) : RenderPipeline
{
    private ForwardRender? forwardRender;

    /// <summary>The volume post stack; null until the first frame.</summary>
    internal PostProcessing? PostProcessing => forwardRender?.PostProcessing;

    /// <returns>Whether there is anything to draw with.</returns>
    public bool TryInitialize()
    {
        if (!SRPEngine.IsEngineRunning)
            return false;
        if (forwardRender is not null)
            return true;
        Log.Info("[QelRenderPipeline] Initialize");
        forwardRender = new ForwardRender(pipelineAsset);
        GraphicsSettings.UsePipelineBatching = true;
        GraphicsSettings.LightsUseLinearIntensity = GraphicsSettings.IsLinearColorSpace;
        Texture.MipmapLimit = (int)pipelineAsset.quality.masterTextureLimit;
        return true;
    }

    public override void Render(RenderContext context, Camera[] cameras)
    {
        if (!TryInitialize())
        {
            SRPEngine.ClearColor();
            return;
        }
        var render = forwardRender!;
        try
        {
            using (Profilings.Sample("MonitorRenderBegin", ProfilingLevel.Level1))
                render.MonitorRenderBegin(context, cameras);
            foreach (var camera in cameras)
                Render(render, context, camera);
        }
        finally
        {
            using (Profilings.Sample("MonitorRenderEnd", ProfilingLevel.Level1))
                render.MonitorRenderEnd();
        }
    }

    public override void PrepareNested(Camera camera) => forwardRender?.PrepareNested(camera);

    /// <summary>An exception aborts this camera only; later cameras still render.</summary>
    private static void Render(ForwardRender render, RenderContext context, Camera camera)
    {
        try
        {
            if (BeginCamera(context, camera))
                Draw(render, context, camera);
        }
        catch (Exception e)
        {
            Log.Exception(e, camera);
        }
        EndCamera(context, camera);
    }

    private static void Draw(ForwardRender render, RenderContext context, Camera camera)
    {
        var isMainCamera = Cameras.GetCameraTag(camera) == CameraTag.MainCamera;
        using (Profilings.Sample(isMainCamera ? "MainCameraRenderBegin" : "UICameraRenderBegin", ProfilingLevel.Level1))
            render.CameraRenderBegin(camera);
        using (Profilings.Sample(isMainCamera ? "MainCameraRender" : "UICameraRender", ProfilingLevel.Level1))
            render.CameraRender(camera);
        context.Submit();
        using (Profilings.Sample(isMainCamera ? "MainCameraRenderEnd" : "UICameraRenderEnd", ProfilingLevel.Level1))
            render.CameraRenderEnd(camera);
    }

    protected override void Dispose(bool disposing)
    {
        if (forwardRender is null)
            return;
        Log.Info("[QelRenderPipeline] Dispose");
        forwardRender.Dispose();
        forwardRender = null;
    }
}
