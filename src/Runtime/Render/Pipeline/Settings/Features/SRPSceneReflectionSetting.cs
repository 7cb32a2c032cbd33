/*
 * Holds only values: a switch for each texture and sizes that start at half. SRPFeaturesSettings
 * registers it by name, where the inherited enable is looked up.
 */
namespace SrpEngine;

/// <summary>Which textures reflective surfaces get, and their sizes.</summary>
[Saved]
public sealed class SRPSceneReflectionSetting : BaseFeatureSetting
{
    public bool useReflectionTex;
    public bool useRefractionTex;
    public bool useDepthTex;
    public RtDimensionSize skyReflectionRtSize = RtDimensionSize.Percent50;
    public RtDimensionSize reflectionRtSize = RtDimensionSize.Percent50;
    public RtDimensionSize refractionRtSize = RtDimensionSize.Percent50;
}
