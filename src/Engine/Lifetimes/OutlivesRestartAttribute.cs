namespace Engine;

/// <summary>Static state that isn't the running game's, but the program's or its developers', or that live components still need after a game has ended.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class OutlivesRestartAttribute : Attribute;
