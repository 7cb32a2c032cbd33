namespace Engine;

/// <summary>
/// Opts a private or readonly field or a property into serialization; other public fields are saved without it. A plain
/// class or struct needs the attribute to be saved as a member of another object.
/// </summary>
/// <param name="name">The name in the file, if it isn't the member's own, which is understood as well.</param>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Class | AttributeTargets.Struct, Inherited = false)]
public sealed class SavedAttribute(string? name = null) : Attribute
{
    public string? Name { get; } = name;
}
