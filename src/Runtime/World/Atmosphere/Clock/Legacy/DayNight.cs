namespace SrpEngine;

/// <summary>The render feature that applies the older clock, <see cref="DayNightSettings"/>, to the scene.</summary>
public sealed class DayNight : BaseScriptableRender
{
    internal DayNightSettings? Setting { get; set; }

    public override void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (Setting != null)
            DayNightLighting.Apply(Setting, turnsSun: true, sunColor: null);
    }

    public override AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.SingleInPassEvent;
}
