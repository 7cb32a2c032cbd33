namespace SrpEngine;

/// <summary>Settings of render features by class; they decide which of the features without a name run.</summary>
public sealed class SrpFeaturesProfile : DataAsset
{
    public SrpQualityLevel qualityLevel = SrpQualityLevel.Perfect;
    public List<SrpFeaturesComponent> components = [];

    [NotSaved]
    public bool isDirty = true;

    /// <summary>True if the first settings for this class are active; false if there are none.</summary>
    public bool IsQualityEnable(Type typeFeature) => FindEntry(typeFeature) is { active: true };

    /// <summary>True if there are settings for this class of features, active or not.</summary>
    public bool HasEntryFor(Type typeFeature) => FindEntry(typeFeature) != null;

    /// <summary>True if there are settings of exactly this class.</summary>
    public bool Has(Type type) => components.Exists(component => component.GetType() == type);

    /// <summary>The first settings of exactly this class.</summary>
    public T? GetCom<T>() where T : SrpFeaturesComponent => components.Find(static component => component.GetType() == typeof(T)) as T;

    protected override void OnEnable() => components.RemoveAll(static component => component == null);

    private SrpFeaturesComponent? FindEntry(Type typeFeature)
    {
        foreach (var component in components)
        {
            if (component.typeFeatureFullName == typeFeature.FullName)
                return component;
        }
        return null;
    }
}
