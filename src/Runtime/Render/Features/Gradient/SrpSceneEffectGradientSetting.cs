using SrpEngine;

/// <summary>The feature profile's entry for the gradient ring.</summary>
public sealed class SrpSceneEffectGradientSetting : SrpFeaturesComponent
{
    public SrpSceneEffectGradientSetting() => typeFeatureFullName = typeof(SceneEffectGradientSetting).FullName;
}
