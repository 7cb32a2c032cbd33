namespace QZPostProcessing;

/// <summary>A parameter that switches between values of <see cref="KernelSize"/>.</summary>
[Saved]
public sealed class QZKernelSizeParameter : QZParameterOverride<KernelSize>;
