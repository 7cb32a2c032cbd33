namespace Engine;

/// <summary>
/// Exposes a member of a script type to scripts. Methods with the same name are overloads: the first that accepts
/// the arguments is called. An extension method becomes a member of the type that it extends.
/// </summary>
/// <param name="name">The member's name in scripts, if it isn't its own.</param>
[AttributeUsage(AttributeTargets.Constructor | AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field | AttributeTargets.Event)]
public sealed class ScriptMemberAttribute(string? name = null) : Attribute
{
    public string? Name { get; } = name;
}
