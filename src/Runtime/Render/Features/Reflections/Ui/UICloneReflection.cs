namespace SrpEngine;

/// <summary>The mirror pass of a reflective surface that the UI camera draws.</summary>
public sealed class UICloneReflection(uint cullMask, ReflectionDrawTag drawTag, RenderingLayerMask renderMask)
    : SelectiveMirrorPass(cullMask, drawTag, renderMask)
{
    public void SetLayerMask(uint mask) => cullingMask = mask;

    public override void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (pipelineContext.isUIcamera)
            base.Execute(passEvent, pipelineContext);
    }
}
