namespace Brennik;

/// <summary>Marks the root of a template inside another one, for editors.</summary>
public sealed class NestedPrefab : Component;
