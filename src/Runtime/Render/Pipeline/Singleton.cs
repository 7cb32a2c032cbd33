namespace SrpEngine;

/// <inheritdoc/>
public abstract class Singleton<T> : Brennik.Singleton<T> where T : class, new();
