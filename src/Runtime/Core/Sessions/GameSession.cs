namespace Brennik;

/// <summary>One running game, from its start to the restart. What lives as long is in a <see cref="PerGame{T}"/>.</summary>
internal static class GameSession
{
    private static readonly Stack<Action> Ends = [];

    /// <param name="end">What runs when the game ends.</param>
    public static void Join(Action end) => Ends.Push(end);

    /// <summary>Ends everything that has joined, the newest first, and what it uses for that.</summary>
    public static void End()
    {
        while (Ends.TryPop(out var end))
            Guard.Run(end);
    }
}
