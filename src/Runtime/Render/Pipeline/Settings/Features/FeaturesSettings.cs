namespace SrpEngine;

/// <summary>Settings of render features by name; they decide which of the named features run.</summary>
public class FeaturesSettings : DataAsset
{
    private readonly Dictionary<string, BaseFeatureSetting> featureSettingDic = new(StringComparer.Ordinal);

    public SRPQualityLevel qualityLevel = SRPQualityLevel.Perfect;

    /// <summary>Registers a feature's settings in place of those that had the name before.</summary>
    public void AddFeatureSetting(string featureName, BaseFeatureSetting? featureSetting)
    {
        if (featureSetting is null)
            return;
        featureSetting.featureName = featureName;
        featureSettingDic[featureName] = featureSetting;
    }

    public bool IsQualityEnable(string featureName) => featureSettingDic.TryGetValue(featureName, out var setting) && setting.enable;

    public void MarkDirty()
    {
        foreach (var setting in featureSettingDic.Values)
            setting.isDirty = true;
    }
}
