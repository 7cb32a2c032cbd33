namespace Engine;

/// <summary>The easing function of a tween; the values are fixed, since data files store them.</summary>
[ScriptType("Tween.Ease")]
public enum Ease { OutQuad = 0, Linear = 1, InQuad = 2, InOutQuad = 3, OutCubic = 4, InOutSine = 5, OutBack = 6 }
