/*
 * Holds one settings object for each named render feature and, when enabled, passes each to
 * AddFeatureSetting under its FeaturesName key. Fields and calls pair up one to one, so a new
 * feature needs both a field and a call in OnEnable. The fields start as new objects, so an entry
 * is null only after something has cleared it.
 */
using SrpEngine;

/// <summary>The settings of the game's named render features; a feature whose entry is null or not enabled never runs.</summary>
public sealed class QZFeaturesSettings : FeaturesSettings
{
    public HightFogSetting? hightFog = new();
    public SceneShadowProjectorSetting? sceneShadowProjector = new();
    public LensFare? lensFare = new();
    public WaterReflectionSetting? waterReflection = new();
    public UIReflectionSetting? uiReflection = new();
    public VolumeLightSetting? volumeLight = new();
    public DayAndNightSetting? dayAndNight = new();
    public WaterCausticsSetting? waterCaustics = new();
    public SceneDistortSetting? sceneDistortSetting = new();
    public UIGrabSetting? uiGrabSetting = new();
    public UIBlurSetting? uiBlurSetting = new();

    /// <summary>
    /// Passes on the objects held at this moment; assigning another object to a field later does
    /// not change what was registered.
    /// </summary>
    protected override void OnEnable()
    {
        AddFeatureSetting(FeaturesName.HightFog, hightFog);
        AddFeatureSetting(FeaturesName.SceneShadowProjector, sceneShadowProjector);
        AddFeatureSetting(FeaturesName.LensFare, lensFare);
        AddFeatureSetting(FeaturesName.WaterReflection, waterReflection);
        AddFeatureSetting(FeaturesName.UIReflection, uiReflection);
        AddFeatureSetting(FeaturesName.VolumeLight, volumeLight);
        AddFeatureSetting(FeaturesName.DayNight, dayAndNight);
        AddFeatureSetting(FeaturesName.WaterCaustics, waterCaustics);
        AddFeatureSetting(FeaturesName.SceneDistort, sceneDistortSetting);
        AddFeatureSetting(FeaturesName.UIGrab, uiGrabSetting);
        AddFeatureSetting(FeaturesName.UIBlur, uiBlurSetting);
    }
}
