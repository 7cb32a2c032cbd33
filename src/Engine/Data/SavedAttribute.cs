namespace Engine;

/// <summary>
/// Marks a private field or a property that scene, template and asset files fill; public fields are saved without it. A plain
/// class or struct needs the mark to be saved as part of something else.
/// </summary>
/// <param name="name">The name in the file, if it isn't the member's own, which is understood as well.</param>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Class | AttributeTargets.Struct, Inherited = false)]
public sealed class SavedAttribute(string? name = null) : Attribute
{
    public string? Name { get; } = name;
}
