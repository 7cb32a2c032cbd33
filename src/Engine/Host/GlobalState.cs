namespace Engine;

/// <summary>What a game can change in the engine beside its objects.</summary>
public static class GlobalState
{
    /// <summary>Restores the defaults, for the next game in the same process.</summary>
    public static void Reset()
    {
        Overridable.ClearAll();
        Time.Scale = 1f;
        Time.PhysicsStep = Time.DefaultPhysicsStep;
        NavMesh.RemoveAll();
        QualitySettings.Reset();
        Volumes.Reset();
        LightmapTable.Lightmaps = [];

        // The environment sets some of the globals again.
        Shader.ClearGlobals();
        SceneEnvironment.Reset();
    }
}
