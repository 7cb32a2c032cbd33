namespace Engine;

/// <summary>Where a canvas lies: over the screen, upright before a camera, or anywhere in the world.</summary>
[ScriptType("Engine.CanvasMode")]
public enum CanvasMode { Overlay = 0, Camera = 1, World = 2 }
