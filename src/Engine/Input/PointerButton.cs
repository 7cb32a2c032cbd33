namespace Engine;

/// <summary>The buttons of the mouse.</summary>
[ScriptType("Engine.PointerButton")]
public enum PointerButton { Left = 0, Right = 1, Middle = 2 }
