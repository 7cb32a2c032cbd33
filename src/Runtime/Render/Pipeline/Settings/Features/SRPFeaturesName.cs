namespace SrpEngine;

/// <summary>The names under which the pipeline's own features have their settings.</summary>
public static class SRPFeaturesName
{
    // Stored settings use this spelling.
    public const string SRPSceneReflection = "SRSceneReflection";
}
