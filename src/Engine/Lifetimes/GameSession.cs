namespace Engine;

/// <summary>One running game, from its start to the restart. What lasts as long is in a <see cref="PerGame{T}"/>.</summary>
public static class GameSession
{
    private static readonly Stack<Action> Ends = [];

    /// <summary>What ends first, while its users are still there.</summary>
    private static readonly Action[] Running = [Tweens.StopAll, static () => Bundle.CloseAll(destroyObjects: true)];

    /// <summary>What the engine has from the start. The environment comes last, since it sets some of the shaders' globals again.</summary>
    private static readonly Action[] Defaults =
    [
        ProgramAssets.Restore, Overridable.ClearAll, Time.ResetSpeed, NavMesh.RemoveAll, QualitySettings.Reset, Volumes.Reset,
        static () => LightmapTable.Lightmaps = [], Shader.ClearGlobals, SceneEnvironment.Reset,
    ];

    /// <summary>Counts the games of this process.</summary>
    internal static int Number { get; private set; } = 1;

    /// <param name="end">What runs when the game ends.</param>
    public static void Join(Action end) => Ends.Push(end);

    /// <summary>
    /// Ends everything that has joined, the newest first, and what it uses for that. Then the engine's own settings have their defaults again.
    /// What throws is logged, and the rest still ends.
    /// </summary>
    public static void End()
    {
        Array.ForEach(Running, Events.Raise);
        while (Ends.TryPop(out var end))
            end.Raise();
        Number++;
        Array.ForEach(Defaults, Events.Raise);
    }
}
