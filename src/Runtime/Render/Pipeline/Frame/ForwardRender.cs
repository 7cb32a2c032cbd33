/*
 * Drives a frame through a fixed list of steps that share one PipelineContext. MonitorRenderBegin
 * comes first with the frame's cameras, then CameraRenderBegin, CameraRender and CameraRenderEnd
 * for each of them, and MonitorRenderEnd last. At the start, what each camera needs is collected
 * into attributeFlags; CameraRender later puts the current camera's entry and those of the later
 * ones on the context, before the steps draw. Dispose sends the steps a last phase and then clears
 * the context.
 */
using SrpEngine.Culling;
using SrpEngine.Modules;

namespace SrpEngine;

/// <summary>Takes the cameras of a frame through the list of steps, phase by phase.</summary>
public sealed class ForwardRender
{
    private readonly List<AttributeFlag> attributeFlags = [];
    private readonly PipelineContext pipelineContext;
    private readonly RenderTarget renderTarget = new();
    private readonly MainShadowmap mainShadowmap = new();
    private readonly EarlyDrawPass earlyDrawPass = new();
    private readonly DepthMap depthMap = new();
    private readonly DrawPass drawPass;
    private readonly PipelineExecuteItem[] executeList;

    public ForwardRender(QelRenderPipelineAsset asset)
    {
        pipelineContext = new PipelineContext(asset);
        drawPass = new DrawPass(depthMap);
        // The order counts, as Run goes from top to bottom in each phase: lights and shadows come
        // before the passes that draw, and post-processing comes last.
        IExecute[] steps =
        [
            Executers.Instance,
            Features.Instance,
            new ShaderConstants(),
            renderTarget,
            Cullings.Instance,
            new ForwardLight(),
            mainShadowmap,
            earlyDrawPass,
            depthMap,
            drawPass,
            PostProcessing,
        ];
        executeList = [.. steps.Select(static step => new PipelineExecuteItem(step, step.GetType().Name))];
    }

    internal PostProcessing PostProcessing { get; } = new();

    private readonly record struct PipelineExecuteItem(IExecute Execute, string Name);

    public void MonitorRenderBegin(RenderContext context, Camera[] cameras)
    {
        Cameras.SetCameras(cameras);
        pipelineContext.OnMonitorRenderBegin();
        pipelineContext.AssemblySetting();
        // Has to be set before the phase runs, because steps such as ForwardLight execute commands
        // through it.
        pipelineContext.context = context;
        Run(ProcessStep.MonitorRenderBegin);
        // Rebuilt with one entry for each camera in array order, so that cameraRenderIndex can
        // serve as the index.
        attributeFlags.Clear();
        foreach (var camera in cameras)
        {
            pipelineContext.SetCamera(camera);
            attributeFlags.Add(CollectAttributes());
        }
    }

    public void CameraRenderBegin(Camera camera)
    {
        pipelineContext.OnCameraRenderBegin();
        pipelineContext.SetCamera(camera);
        // Goes from −1 to 0 for the first camera. Cameras have to come here once each, in the
        // order given to MonitorRenderBegin, or AccumulateAttributes would read another camera's
        // flags.
        pipelineContext.cameraRenderIndex++;
        Cameras.SetCurrentCamera(pipelineContext);
        Run(ProcessStep.CameraRenderBegin);
    }

    public void CameraRender(Camera camera)
    {
        pipelineContext.context.SetCamera(camera);
        pipelineContext.cullingResults = RenderPipelineUtil.GetCullingResults(pipelineContext, isSimpleCull: false);
        if (!CameraTarget.Exists(camera))
            return; // culling calls scripts
        // Comes before the depth mode and the steps, which get the context and would otherwise
        // find the previous camera's flags there.
        AccumulateAttributes();
        depthMap.CalcDepthDrawMode(pipelineContext);
        try
        {
            Run(ProcessStep.CamerRender);
        }
        finally
        {
            // Also after a failure, or later cameras would draw into this one's target.
            earlyDrawPass.OnCameraRenderExecuteComplete(pipelineContext);
        }
    }

    public void CameraRenderEnd(Camera camera) => Run(ProcessStep.CamerRenderEnd);

    public void MonitorRenderEnd() => Run(ProcessStep.MonitorRenderEnd);

    public void PrepareNested(Camera camera) => renderTarget.PrepareNested(pipelineContext, camera);

    public void Dispose()
    {
        // The steps go first, while the context still has the shared materials that
        // OnPipelineDispose destroys.
        foreach (var item in executeList)
            item.Execute.Execute(ProcessStep.PipelineDispose, pipelineContext);
        pipelineContext.OnPipelineDispose();
    }

    private void Run(ProcessStep step)
    {
        foreach (var item in executeList)
        {
            using (Profilings.Sample(item.Name, ProfilingLevel.Level2))
                item.Execute.Execute(step, pipelineContext);
        }
    }

    private AttributeFlag CollectAttributes()
    {
        var flags = PostProcessing.GetAttributeFlag(pipelineContext)
            | depthMap.GetAttributeFlag(pipelineContext)
            | mainShadowmap.GetAttributeFlag(pipelineContext)
            | drawPass.GetAttributeFlag(pipelineContext)
            | Features.Instance.GetAttributeFlag(pipelineContext)
            | Cullings.Instance.GetAttributeFlag(pipelineContext)
            | Effects.Instance.GetAttributeFlag(pipelineContext);
        // A depth texture is a copy of an intermediate one.
        const AttributeFlag copied = AttributeFlag.DepthMap | AttributeFlag.IncludeTransparentDepthMap;
        return (flags & copied) != 0 ? flags | AttributeFlag.Intermediate : flags;
    }

    private void AccumulateAttributes()
    {
        var index = pipelineContext.cameraRenderIndex;
        var later = AttributeFlag.None;
        // With flags A, B and C for three cameras, the second one (index 1) gets B as its own, C
        // as the later ones' and B | C as the sum. For the last camera the loop does not run and
        // the later flags stay None.
        for (var i = index + 1; i < attributeFlags.Count; i++)
            later |= attributeFlags[i];
        pipelineContext.curCameraAtrributeFlag = attributeFlags[index];
        pipelineContext.nextCamerasAttributeFlag = later;
        pipelineContext.camerasAttributeFlag = attributeFlags[index] | later;
    }
}
