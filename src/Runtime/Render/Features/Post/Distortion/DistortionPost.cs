using System.Numerics;

namespace SrpEngine;

/// <summary>Hands the distortion wave to the uber pass. It runs whenever post-processing does, whatever the settings' mask holds.</summary>
public sealed class DistortionPost(UberData uberData) : IPost
{
    private readonly Distortion distortion = Volumes.Stack.Get<Distortion>();

    public bool IsOpening(PipelineContext context) => distortion.IsActive();

    public AttributeFlag GetAttributeFlag(PipelineContext context) => AttributeFlag.Intermediate;

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep != ProcessStep.CamerRender)
            return;
        uberData.distortionIsActed = true;
        uberData.distortionMode = distortion.mode.Value;
        uberData.distortionParams = new Vector4(distortion.waveStrength.Value, distortion.totalFactor.Value, distortion.waveWith.Value, 0f);
    }
}
