namespace Engine;

/// <summary>What a camera clears its viewport to before drawing.</summary>
[ScriptType("Engine.CameraClear")]
public enum CameraClear { Sky = 1, Color = 2, Depth = 3, Nothing = 4 }
