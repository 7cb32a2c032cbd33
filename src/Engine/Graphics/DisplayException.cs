namespace Engine;

/// <summary>There is no display, or its driver can't draw what the engine needs.</summary>
public sealed class DisplayException(string message) : Exception(message);
