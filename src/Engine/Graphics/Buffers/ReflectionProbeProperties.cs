namespace Engine;

/// <summary>The names of the values that tell shaders of one of the two pictures that an object can mirror.</summary>
public sealed class ReflectionProbeProperties(int number)
{
    /// <summary>A <see cref="Cubemap"/>.</summary>
    public int Cube { get; } = Shader.Id($"reflectionCube{number}");

    /// <summary>How its colours become light: a factor, and the exponent of alpha.</summary>
    public int Decode { get; } = Shader.Id($"reflectionDecode{number}");

    /// <summary>The corner of the box that it is for; the fourth number is the share of the first of the two pictures.</summary>
    public int BoxMin { get; } = Shader.Id($"reflectionBoxMin{number}");

    public int BoxMax { get; } = Shader.Id($"reflectionBoxMax{number}");

    /// <summary>Where it was taken.</summary>
    public int Position { get; } = Shader.Id($"reflectionPosition{number}");
}
