namespace Engine;

/// <summary>What games set in the engine, and the next one must not find.</summary>
public static class EngineDefaults
{
    /// <summary>Each step sets one thing back, at any time.</summary>
    public static readonly IReadOnlyList<Action> Steps =
    [
        QualitySettings.Reset,
        Overridable.ClearAll,
        Shader.ClearGlobals,
        SceneEnvironment.Reset,
        static () => Time.Scale = 1f,
        static () => Time.PhysicsStep = Time.DefaultPhysicsStep,
        Volumes.Reset,
    ];
}
