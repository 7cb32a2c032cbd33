namespace Engine;

/// <summary>Whether and how a light casts shadows.</summary>
[ScriptType("Engine.LightShadows")]
public enum LightShadows { None = 0, Hard = 1, Soft = 2 }
