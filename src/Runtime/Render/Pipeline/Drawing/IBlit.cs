namespace SrpEngine;

/// <summary>Brings a finished picture to the camera's target.</summary>
public interface IBlit
{
    void BlitToBackBuffer(PipelineContext pipelineContext, TargetId colorRT);
}
