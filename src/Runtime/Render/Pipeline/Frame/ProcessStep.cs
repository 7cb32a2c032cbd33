namespace SrpEngine;

/// <summary>The phases through which a frame takes every step of the step list. Those of one camera come together.</summary>
public enum ProcessStep
{
    MonitorRenderBegin = 0,
    CameraRenderBegin = 1,
    CamerRender = 2,
    CamerRenderEnd = 3,
    MonitorRenderEnd = 4,
    PipelineDispose = 5,
}
