namespace SrpEngine.Lightmap;

/// <summary>The render feature that applies a <see cref="DayNightStartup"/> to the scene before the main camera draws.</summary>
public sealed class DayNight(DayNightStartup setting) : IFeature
{
    public void Execute(PassEvent passEvent, PipelineContext pipelineContext) =>
        DayNightLighting.Apply(setting, setting.sunMove, setting.sunColor);

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.SingleInPassEvent;
}
