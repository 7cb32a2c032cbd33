/// <summary>The names under which the game's render features register and have their settings.</summary>
public static class FeaturesName
{
    public const string HightFog = "HightFog";
    public const string SceneShadowProjector = "SceneShadowProjector";
    public const string LensFare = "LensFare";
    public const string WaterReflection = "WaterReflection";
    public const string UIReflection = "UIReflection";
    public const string VolumeLight = "VolumeLight";
    public const string DayNight = "DayNight";
    public const string WaterCaustics = "WaterCaustics";
    public const string SceneDistort = "SceneDistort";
    public const string UIGrab = "UIGrab";
    public const string UIBlur = "UIBlur";
}
