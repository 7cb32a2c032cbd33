namespace Engine;

/// <summary>Exposes a type to scripts. Members are exposed one by one with <see cref="ScriptMemberAttribute"/>.</summary>
/// <param name="path">The dotted name in the script's global table, if it isn't the type's own name.</param>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum | AttributeTargets.Interface | AttributeTargets.Delegate, Inherited = false)]
public sealed class ScriptTypeAttribute(string? path = null) : Attribute
{
    public string? Path { get; } = path;

    /// <summary>The name that error messages show, if it isn't the type's full name.</summary>
    public string? MessageName { get; init; }

    /// <summary>Exposes the implicit parameterless constructor, which can't carry an attribute.</summary>
    public bool HasNew { get; init; }

    /// <summary>Scripts may pass nil for an object of this type wherever C# has one: they simulate an event without its data.</summary>
    public bool MayBeNil { get; init; }

    /// <summary>The class is only created when a script requires it by its path.</summary>
    public bool OnDemand { get; init; }
}
