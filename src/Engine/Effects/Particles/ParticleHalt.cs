namespace Engine;

/// <summary>How a <see cref="ParticleSystem"/> is held back while nobody sees it.</summary>
public enum ParticleHalt
{
    None,

    /// <summary>The particles and the emission stand still.</summary>
    Pause,

    /// <summary>Time goes on, but no particles are born; a system that doesn't loop ends when it would have ended.</summary>
    Mute,
}
