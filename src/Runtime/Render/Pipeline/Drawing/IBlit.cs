namespace SrpEngine;

/// <summary>Blits the finished frame to the camera's target.</summary>
public interface IBlit
{
    void BlitToBackBuffer(PipelineContext pipelineContext, TargetId colorRT);
}
