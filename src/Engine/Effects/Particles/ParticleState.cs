using System.Numerics;

namespace Engine;

/// <summary>The simulation state of one particle; whatever only depends on its age is computed when it is drawn.</summary>
internal struct ParticleState
{
    public Vector3 Position;

    /// <summary>The fraction of its lifetime that has passed.</summary>
    public float Age;

    public Vector3 Velocity;

    /// <summary>One over the lifetime in seconds.</summary>
    public float AgingRate;

    /// <summary>In linear space.</summary>
    public Vector4 StartColor;

    public float StartSize;

    /// <summary>Degrees, clockwise as seen.</summary>
    public float Rotation;

    /// <summary>Degrees a second.</summary>
    public float AngularVelocity;

    public uint Seed;

    public readonly float SizeWeight => ParticleRandom.Weight(Seed, 0);

    public readonly float ColorWeight => ParticleRandom.Weight(Seed, 1);

    public readonly float CurrentSize(ParticleCurve? overLifetime) =>
        overLifetime is null ? StartSize : StartSize * overLifetime.Evaluate(Age, SizeWeight);

    public readonly Vector4 CurrentColor(ParticleColor? overLifetime) =>
        overLifetime is null ? StartColor : StartColor * overLifetime.EvaluateLinear(Age, ColorWeight);
}
