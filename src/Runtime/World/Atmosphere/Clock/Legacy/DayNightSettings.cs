namespace SrpEngine;

/// <summary>The older day/night clock: it always turns the sun, has no moves, and switches the global keyword "DAYNIGHT_ON".</summary>
public sealed class DayNightSettings : DayNightClock
{
    private readonly Override<string, bool> keyword = new(Shader.KeywordState);

    private protected override IFeature CreateFeature()
    {
        var feature = DataAsset.Create<DayNight>();
        feature.Setting = this;
        return feature;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        keyword.Set(DayNightLighting.Keyword, true);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        keyword.Clear();
    }
}
