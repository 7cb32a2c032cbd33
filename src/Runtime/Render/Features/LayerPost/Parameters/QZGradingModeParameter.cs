namespace QZPostProcessing;

/// <summary>A parameter that switches between values of <see cref="GradingMode"/>.</summary>
[Saved]
public sealed class QZGradingModeParameter : QZParameterOverride<GradingMode>;
