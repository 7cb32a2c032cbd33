namespace SrpEngine.Terrain;

/// <summary>Water to dive into, whose effect the feature profile switches.</summary>
public sealed class SrpUnderWaterFeature() : DivableSurface(featureName: "");
