using System.Numerics;

namespace Engine;

/// <summary>A velocity that is added to each particle's own as a function of its age, in the simulation space.</summary>
[Saved, ScriptType("Engine.ParticleVelocity")]
public sealed class ParticleVelocity
{
    [Saved, ScriptMember] public ParticleCurve? X { get; set; }

    [Saved, ScriptMember] public ParticleCurve? Y { get; set; }

    [Saved, ScriptMember] public ParticleCurve? Z { get; set; }

    /// <summary>True if any axis has a curve.</summary>
    [ScriptMember] public bool Enabled => X is not null || Y is not null || Z is not null;

    /// <param name="age">The fraction of the particle's lifetime that has passed.</param>
    /// <param name="seed">The particle's random seed, which picks its values between two curves.</param>
    public Vector3 Evaluate(float age, uint seed) => new(
        X?.Evaluate(age, ParticleRandom.Weight(seed, 2)) ?? 0f,
        Y?.Evaluate(age, ParticleRandom.Weight(seed, 1)) ?? 0f,
        Z?.Evaluate(age, ParticleRandom.Weight(seed, 3)) ?? 0f);
}
