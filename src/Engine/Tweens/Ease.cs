namespace Engine;

/// <summary>How a tween's speed changes on its way; the numbers are fixed, since layouts hold them.</summary>
[ScriptType("Tween.Ease")]
public enum Ease { OutQuad = 0, Linear = 1, InQuad = 2, InOutQuad = 3, OutCubic = 4, InOutSine = 5, OutBack = 6 }
