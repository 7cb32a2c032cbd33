namespace Engine;

/// <summary>Opens a member of a script type to scripts.</summary>
/// <param name="name">The member's name in scripts, if it isn't its own.</param>
[AttributeUsage(AttributeTargets.Constructor | AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field | AttributeTargets.Event)]
public sealed class ScriptMemberAttribute(string? name = null) : Attribute
{
    public string? Name { get; } = name;
}
