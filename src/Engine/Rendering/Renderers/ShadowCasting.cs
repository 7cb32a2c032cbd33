namespace Engine;

/// <summary>How a renderer takes part in shadow maps.</summary>
[ScriptType("Engine.Rendering.ShadowCasting")]
public enum ShadowCasting { Off = 0, On = 1, TwoSided = 2, ShadowsOnly = 3 }
