namespace SrpEngine;

/// <summary>The game's volumetric fog, which is always blurred and takes its size from <see cref="QZFeaturesSettings"/>.</summary>
public sealed class VolumLight(QZVolumLightObject? volumLightObject) : SrpFeatures.VolumLight(volumLightObject)
{
    protected override RtDimensionSize? TargetSize(PipelineContext context) => (context.featuresSetting as QZFeaturesSettings).OrNull()?.volumeLight?.rtSize;

    protected override bool IsBlurred(SrpFeatures.SrpVolumLightObject fog) => true;
}
