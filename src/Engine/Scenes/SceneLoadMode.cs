namespace Engine;

/// <summary>Whether a loaded scene replaces the others or joins them.</summary>
[ScriptType("Engine.SceneManagement.SceneLoadMode")]
public enum SceneLoadMode
{
    /// <summary>Replaces all that isn't kept across scenes.</summary>
    Single = 0,

    /// <summary>Adds to what is there.</summary>
    Additive = 1,
}
