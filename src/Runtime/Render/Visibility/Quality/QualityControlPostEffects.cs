namespace Brennik;

/// <summary>Switches four stages of the <see cref="PostEffects"/> on its object by the quality level.</summary>
public sealed class QualityControlPostEffects : Behaviour
{
    /// <summary>One entry for each level; levels beyond the end are off.</summary>
    public bool[] bloomEnabledLevels = [];
    public bool[] colorCurveEnabledLevels = [];
    public bool[] saturationEnabledLevels = [];
    public bool[] vignetteEnabledLevels = [];

    private PostEffects? postEffects;

    protected override void OnCreate()
    {
        postEffects = GetComponent<PostEffects>();
        QualityConfig.ListenQualityChanged(Apply, this);
        Apply();
    }

    private void Apply()
    {
        if (postEffects == null)
            return;
        var level = QualityConfig.QualityLevel;
        postEffects.EnableBloom = QualityConfig.IsOnAt(bloomEnabledLevels, level);
        postEffects.EnableColorCurve = QualityConfig.IsOnAt(colorCurveEnabledLevels, level);
        postEffects.EnableSaturation = QualityConfig.IsOnAt(saturationEnabledLevels, level);
        postEffects.EnableVignette = QualityConfig.IsOnAt(vignetteEnabledLevels, level);
    }
}
