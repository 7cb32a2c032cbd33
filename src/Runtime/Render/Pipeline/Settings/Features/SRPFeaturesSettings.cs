namespace SrpEngine;

/// <summary>The settings of the features that the pipeline itself knows by name.</summary>
public sealed class SRPFeaturesSettings : FeaturesSettings
{
    public SRPSceneReflectionSetting sceneReflection = new();

    protected override void OnEnable() => AddFeatureSetting(SRPFeaturesName.SRPSceneReflection, sceneReflection);
}
