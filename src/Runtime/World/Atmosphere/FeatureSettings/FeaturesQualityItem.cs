using SrpEngine;

/// <summary>The lowest quality level at which a named feature is meant to run.</summary>
[Saved]
public sealed class FeaturesQualityItem
{
    public string name = "";
    public SRPQualityLevel limitLevel;
}
