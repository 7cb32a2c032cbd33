namespace Player;

/// <summary>There is no game that could be played; the message says why.</summary>
internal sealed class GameException(string message) : Exception(message);
