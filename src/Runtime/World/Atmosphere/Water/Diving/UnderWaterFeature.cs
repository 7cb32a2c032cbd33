namespace SrpEngine.Terrain;

/// <summary>Water to dive into, whose effect the quality setting "WaterCaustics" switches.</summary>
public sealed class UnderWaterFeature() : DivableSurface(FeaturesName.WaterCaustics);
