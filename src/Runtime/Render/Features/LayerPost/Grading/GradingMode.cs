namespace QZPostProcessing;

/// <summary>The grading modes that stored settings can name; the renderer always grades in low dynamic range.</summary>
public enum GradingMode { LowDefinitionRange = 0, HighDefinitionRange = 1, External = 2 }
