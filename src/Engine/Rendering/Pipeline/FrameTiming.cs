namespace Engine;

/// <summary>What one frame took.</summary>
/// <param name="CpuMilliseconds">From the frame's start until all of its work was handed to the GPU.</param>
/// <param name="GpuMilliseconds">How long the GPU drew.</param>
public readonly record struct FrameTiming(double CpuMilliseconds, double GpuMilliseconds);
