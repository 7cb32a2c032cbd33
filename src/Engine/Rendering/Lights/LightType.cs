namespace Engine;

[ScriptType("Engine.LightType")]
public enum LightType { Spot = 0, Directional = 1, Point = 2 }
