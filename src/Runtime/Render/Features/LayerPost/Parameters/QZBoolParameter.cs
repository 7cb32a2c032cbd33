namespace QZPostProcessing;

/// <summary>A parameter that switches between values of <see cref="bool"/>.</summary>
[Saved]
public sealed class QZBoolParameter : QZParameterOverride<bool>;
