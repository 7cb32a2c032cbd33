using SrpEngine.Taa;

namespace SrpEngine;

/// <summary>
/// Jitters the camera's projection for temporal anti-aliasing. The jitter is put on the camera itself for as long as it renders, so
/// that it covers the opaque objects and survives passes that bind the camera's matrices again.
/// </summary>
public sealed class CameraSettingPass : IFeature
{
    private const string m_ProfilerTag = "SetCamera";

    // While one feature takes over from another, both are registered; the camera can only have one jitter.
    private static CameraSettingPass? active;

    private readonly Override<Camera, Matrix4?> projection = new(Camera.CustomProjectionState);
    private TAAData m_TaaData = new();
    private Action<Camera>? updateData;

    /// <param name="data">The shared jitter.</param>
    /// <param name="update">Advances it for a camera that is about to render.</param>
    public void Setup(TAAData data, Action<Camera> update) => (m_TaaData, updateData) = (data, update);

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.DepthMap;

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        // The end of the frame also follows a camera that has failed.
        if (processStep is ProcessStep.CamerRenderEnd or ProcessStep.MonitorRenderEnd)
            RestoreProjection();
        else if (processStep == ProcessStep.CameraRenderBegin && TAAPass.WillResolve(pipelineContext))
            Jitter(pipelineContext.camera);
    }

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (!m_TaaData.IsJittering)
            return;
        var commands = CommandBuffer.Get(m_ProfilerTag);
        commands.SetViewAndProjection(pipelineContext.camera.WorldToCamera, m_TaaData.projOverride);
        pipelineContext.Run(commands);
    }

    /// <summary>Takes the jitter off the camera.</summary>
    public void RestoreProjection()
    {
        projection.Clear();
        m_TaaData.IsJittering = false;
        if (active == this)
            active = null;
    }

    private void Jitter(Camera camera)
    {
        RestoreProjection();
        if (active is not null)
            return;
        active = this;
        updateData.Raise(camera);
        projection.Set(camera, m_TaaData.projOverride);
        m_TaaData.IsJittering = true;
    }
}
