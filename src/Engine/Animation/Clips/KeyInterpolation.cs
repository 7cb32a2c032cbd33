namespace Engine;

/// <summary>How a track gets from one key to the next.</summary>
public enum KeyInterpolation
{
    /// <summary>In a straight line; rotations along the shortest arc.</summary>
    Linear = 0,

    /// <summary>Each value holds until the next key.</summary>
    Step = 1,

    /// <summary>A cubic Hermite spline. Each key has three values: in tangent, value, out tangent.</summary>
    Cubic = 2,
}
