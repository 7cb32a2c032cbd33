using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>The forces on the particles of one system during a step, integrated with semi-implicit Euler.</summary>
/// <param name="Acceleration">Gravity, in the simulation space.</param>
/// <param name="Drag">The rate at which velocity decays, per second.</param>
/// <param name="OverLifetime">An added velocity, or null.</param>
internal readonly record struct ParticleMotion(Vector3 Acceleration, float Drag, ParticleVelocity? OverLifetime)
{
    /// <summary>The fraction of its velocity that a particle keeps over this time.</summary>
    public float Damping(float seconds) => Drag > 0f ? MathF.Exp(-Drag * seconds) : 1f;

    /// <returns>False if the particle has reached the end of its life.</returns>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Move(ref ParticleState particle, float seconds, float damping)
    {
        var age = particle.Age += particle.AgingRate * seconds;
        var velocity = particle.Velocity * damping + Acceleration * seconds;
        particle.Velocity = velocity;
        if (OverLifetime is not null)
            velocity += OverLifetime.Evaluate(age, particle.Seed);
        particle.Position += velocity * seconds;
        particle.Rotation += particle.AngularVelocity * seconds;
        return age < 1f;
    }
}
