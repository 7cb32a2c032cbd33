namespace Engine;

/// <summary>The coordinate space in which particles move.</summary>
[ScriptType("Engine.ParticleSpace")]
public enum ParticleSpace
{
    /// <summary>Particles follow their emitter.</summary>
    Local = 0,

    /// <summary>Particles stay behind when their emitter moves.</summary>
    World = 1,
}
