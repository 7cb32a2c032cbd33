namespace SrpEngine;

/// <summary>The settings of one class of features, as a part of a profile.</summary>
public class SrpFeaturesComponent : DataAsset
{
    /// <summary>Without it features of the class never run.</summary>
    public bool active = true;

    /// <summary>Namespace and name of the class.</summary>
    public string? typeFeatureFullName;

    /// <summary>The settings have changed since the feature last read them.</summary>
    [NotSaved]
    public bool isDirty = true;

    public virtual string displayName => "";
}
