namespace Engine;

/// <summary>How a canvas is rendered: as a screen overlay, in front of a camera, or in world space.</summary>
[ScriptType("Engine.CanvasMode")]
public enum CanvasMode { Overlay = 0, Camera = 1, World = 2 }
