namespace QZPostProcessing;

/// <summary>The tone curves that stored settings can name; the renderer applies none.</summary>
public enum Tonemapper { None = 0, Neutral = 1, ACES = 2, Custom = 3 }
