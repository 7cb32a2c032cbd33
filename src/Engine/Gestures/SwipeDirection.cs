namespace Engine;

/// <summary>The main direction from where a finger came down to where it is.</summary>
[ScriptType("Gesture.SwipeDirection")]
public enum SwipeDirection { None, Left, Right, Up, Down }
