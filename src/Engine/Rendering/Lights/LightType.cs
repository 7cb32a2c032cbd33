namespace Engine;

/// <summary>The shape in which a light shines.</summary>
[ScriptType("Engine.LightType")]
public enum LightType { Spot = 0, Directional = 1, Point = 2 }
