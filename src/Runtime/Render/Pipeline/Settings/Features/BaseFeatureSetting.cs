namespace SrpEngine;

/// <summary>The settings of one feature that is known by a name.</summary>
[Saved]
public class BaseFeatureSetting
{
    /// <summary>Without it the feature never runs.</summary>
    public bool enable;

    [NotSaved]
    public string? featureName;

    [NotSaved]
    public bool isDirty = true;
}
