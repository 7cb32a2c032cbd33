namespace SrpEngine.SrpFeatures;

/// <summary>A body in the sky, under the name that the pipeline's scenes use.</summary>
public class SrpCelestialObject : QZCelestialObject;
