namespace Player;

/// <summary>The packed game is missing or invalid.</summary>
internal sealed class GameException(string message) : Exception(message);
