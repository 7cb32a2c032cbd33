namespace Engine;

/// <summary>What a camera starts its picture with.</summary>
[ScriptType("Engine.CameraClear")]
public enum CameraClear { Sky = 1, Color = 2, Depth = 3, Nothing = 4 }
