namespace Engine;

/// <summary>A number of particles that are emitted at once, in every cycle of their system.</summary>
[Saved, ScriptType("Engine.ParticleBurst", HasNew = true)]
public sealed class ParticleBurst
{
    /// <summary>Seconds from the start of the cycle.</summary>
    [Saved, ScriptMember] public float Time { get; set; }

    [Saved, ScriptMember] public ParticleCurve Count { get; set => field = value ?? field; } = 30f;

    [ScriptMember] public int MaxCount => Maths.RoundToInt(Count.ConstantMax);
}
