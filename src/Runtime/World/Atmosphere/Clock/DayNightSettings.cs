namespace SrpEngine.Lightmap;

/// <summary>The features profile's entry for <see cref="DayNight"/>.</summary>
[SrpFeaturesComponentMenu("Atmosphere/Day and night", typeof(DayNight))]
public sealed class DayNightSettings : SrpFeaturesComponent
{
    public DayNightSettings() => typeFeatureFullName = typeof(DayNight).FullName;
}
