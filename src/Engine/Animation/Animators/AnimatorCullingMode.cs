namespace Engine;

/// <summary>What an animator skips while no camera sees any of its renderers.</summary>
[ScriptType("AnimatorCullingMode")]
public enum AnimatorCullingMode
{
    AlwaysAnimate = 0,

    /// <summary>States and callbacks go on, but the transforms aren't written.</summary>
    CullUpdateTransforms = 1,

    /// <summary>Playback pauses.</summary>
    CullCompletely = 2,
}
