namespace SrpEngine.Feature;

/// <summary>Shows the objects that baked visibility hides, with an override material.</summary>
public sealed class PVSEditorViewFeature : IFeature
{
    private static readonly RenderQueueRange AllQueues = new(0, DrawFilter.LastQueue);

    public Material? material;

    private readonly List<int> tagIdList = [ShaderTagIds.Forward];

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.Intermediate | AttributeFlag.SingleInPassEvent;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (passEvent != PassEvent.AfterRenderingTransparents)
            return;
        var hidden = new FeatureDraw(tagIdList, pipelineContext.camera.CullingMask, (uint)RenderingLayerMask.PVSEditorInVisible) { OverrideMaterial = material };
        hidden.Draw(pipelineContext, AllQueues, SortFlags.None);
    }
}
