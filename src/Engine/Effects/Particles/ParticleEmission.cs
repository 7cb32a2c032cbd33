namespace Engine;

/// <summary>When a particle system emits, and how many particles.</summary>
[Saved, ScriptType("Engine.ParticleEmission")]
public sealed class ParticleEmission
{
    [Saved, ScriptMember] public bool Enabled { get; set; } = true;

    /// <summary>Particles a second; a curve runs over the system's duration.</summary>
    [Saved, ScriptMember] public ParticleCurve Rate { get; set => field = value ?? field; } = 10f;

    /// <summary>Null entries, which malformed data or a script may supply, are dropped.</summary>
    [Saved, ScriptMember] public ParticleBurst[] Bursts { get; set => field = [.. (value ?? []).OfType<ParticleBurst>()]; } = [];
}
