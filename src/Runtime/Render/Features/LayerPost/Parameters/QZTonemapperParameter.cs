namespace QZPostProcessing;

/// <summary>A parameter that switches between values of <see cref="Tonemapper"/>.</summary>
[Saved]
public sealed class QZTonemapperParameter : QZParameterOverride<Tonemapper>;
