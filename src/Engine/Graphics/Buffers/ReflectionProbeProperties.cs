namespace Engine;

/// <summary>The property ids of one of an object's two reflection probes.</summary>
public sealed class ReflectionProbeProperties(int number)
{
    /// <summary>A <see cref="Cubemap"/>.</summary>
    public int Cube { get; } = Shader.Id($"reflectionCube{number}");

    /// <summary>HDR decode values: a multiplier and the exponent of alpha.</summary>
    public int Decode { get; } = Shader.Id($"reflectionDecode{number}");

    /// <summary>The minimum corner of the probe's box; w is the blend weight of the first probe.</summary>
    public int BoxMin { get; } = Shader.Id($"reflectionBoxMin{number}");

    public int BoxMax { get; } = Shader.Id($"reflectionBoxMax{number}");

    /// <summary>The position from which the probe was captured.</summary>
    public int Position { get; } = Shader.Id($"reflectionPosition{number}");
}
