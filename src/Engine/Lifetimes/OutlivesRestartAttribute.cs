namespace Engine;

/// <summary>
/// State that isn't the running game's, but the program's or its developers', or that live components still need after a game has ended.
/// So are settings: scripts may set them once in a run of the program.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class OutlivesRestartAttribute : Attribute;
