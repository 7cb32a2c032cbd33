namespace Engine;

/// <summary>Keeps a public field out of scene, prefab and asset files.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotSavedAttribute : Attribute;
