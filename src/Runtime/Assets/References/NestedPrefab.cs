namespace Brennik;

/// <summary>Marks the root of a prefab inside another one, for editors.</summary>
public sealed class NestedPrefab : Component;
