using SrpEngine;

namespace Runtime.Tests.Render;

/// <summary>A render feature whose parts a test fills in.</summary>
internal class Feature : IFeature, IFeatureTrigger
{
    public Action<PassEvent>? OnPass { get; init; }

    public AttributeFlag Needs { get; set; }

    public bool IsTriggered { get; set; } = true;

    /// <summary>Opens the settings' gate for the feature's class.</summary>
    public static void Allow(QelRenderPipelineAsset pipeline, IFeature feature)
    {
        var gate = DataAsset.Create<SrpFeaturesComponent>();
        gate.typeFeatureFullName = feature.GetType().FullName;
        pipeline.srpFeaturesSetting.components.Add(gate);
    }

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext) => OnPass?.Invoke(passEvent);

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
    }

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => Needs;

    public bool OnCheckTrigger(PipelineContext pipelineContext) => IsTriggered;
}
