namespace Engine;

/// <summary>The target of overridable state that exists only once.</summary>
public readonly record struct GlobalTarget;
