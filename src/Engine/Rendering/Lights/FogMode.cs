namespace Engine;

/// <summary>How distance fog thickens: between a start and an end distance, or exponentially with a density.</summary>
[ScriptType("Engine.FogMode")]
public enum FogMode { Linear = 1, Exponential = 2, ExponentialSquared = 3 }
