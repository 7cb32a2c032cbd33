namespace SrpEngine;

/// <inheritdoc/>
public sealed class ObjectPool<T>(Action<T>? onRelease) : Brennik.ObjectPool<T>(onRelease) where T : class, new();
