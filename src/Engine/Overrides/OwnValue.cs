namespace Engine;

/// <summary>The value that scripts have given a property.</summary>
/// <param name="Value">The value.</param>
/// <param name="Order">It covers the overrides with a lower order.</param>
internal readonly record struct OwnValue<TValue>(TValue Value, long Order = 0);
