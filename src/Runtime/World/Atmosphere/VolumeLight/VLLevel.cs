namespace SrpEngine.SrpFeatures;

/// <summary>The quality of the volumetric fog: blurred, or composited as it is.</summary>
public enum VLLevel { hight = 0, middle = 1 }
