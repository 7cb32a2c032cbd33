namespace Engine;

/// <summary>
/// Marks a private field or a property that scene, template and asset files fill. Public fields are saved without it.
/// </summary>
/// <param name="name">The name in the file, if it isn't the member's own.</param>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SavedAttribute(string? name = null) : Attribute
{
    public string? Name { get; } = name;
}
