namespace Engine;

/// <summary>How the quads of particles are oriented.</summary>
[ScriptType("Engine.ParticleRenderMode")]
public enum ParticleRenderMode
{
    /// <summary>Parallel to the screen.</summary>
    Billboard = 0,

    /// <summary>Facing the camera, with the top of the texture along the velocity.</summary>
    Stretch = 1,

    /// <summary>Flat on the ground plane.</summary>
    Horizontal = 2,
}
