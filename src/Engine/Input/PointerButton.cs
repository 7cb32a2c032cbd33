namespace Engine;

[ScriptType("Engine.PointerButton")]
public enum PointerButton { Left = 0, Right = 1, Middle = 2 }
