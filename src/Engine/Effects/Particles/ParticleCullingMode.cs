namespace Engine;

/// <summary>What a particle system does while no camera sees it.</summary>
[ScriptType("Engine.ParticleCullingMode")]
public enum ParticleCullingMode
{
    /// <summary>A looping system pauses once it has reached its steady state; any other keeps running.</summary>
    Automatic = 0,
    Pause = 1,
    AlwaysSimulate = 2,
}
