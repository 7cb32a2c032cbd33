using SrpEngine;

/// <summary>A table of quality limits by feature name, for game code to consult; the feature registry doesn't.</summary>
public sealed class FeaturesQuality : DataAsset
{
    private static readonly PerGame<FeaturesQuality?> impl = new();

    private readonly Dictionary<string, FeaturesQualityItem> featuresDic = [];

    public List<FeaturesQualityItem> list = [];

    /// <summary>The feature's limit in the active table; the lowest level if it has none.</summary>
    public static SRPQualityLevel GetLevel(string name) =>
        impl.Value is { IsDestroyed: false } table && table.featuresDic.TryGetValue(name, out var item) ? item.limitLevel : SRPQualityLevel.Low;

    /// <summary>Makes this the active table. Of two items with one name, the first counts.</summary>
    public void Active()
    {
        impl.Value = this;
        featuresDic.Clear();
        foreach (var item in list)
            featuresDic.TryAdd(item.name, item);
    }
}
