namespace SrpEngine.Feature;

/// <summary>The feature profile's entry for the view of objects that baked visibility hides.</summary>
public sealed class PVSEditorViewSetting : SrpFeaturesComponent
{
    public PVSEditorViewSetting() => typeFeatureFullName = typeof(PVSEditorViewFeature).FullName;
}
