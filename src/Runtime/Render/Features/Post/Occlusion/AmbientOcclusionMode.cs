namespace SrpEngine;

/// <summary>The occlusion techniques that stored profiles can name.</summary>
public enum AmbientOcclusionMode { ScalableAmbientObscurance = 0, MultiScaleVolumetricObscurance = 1 }
