namespace Brennik;

/// <summary>Keeps the instance of a <see cref="Singleton{T}"/> when a game ends: it serves the program, or live components sign off from it later.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OutlivesRestartAttribute : Attribute;
