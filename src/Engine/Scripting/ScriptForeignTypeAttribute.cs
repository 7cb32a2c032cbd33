namespace Engine;

/// <summary>
/// Exposes a type that can't carry attributes to scripts: one of the standard library or of a package, or a generic one with its
/// arguments.
/// </summary>
/// <param name="type">The type.</param>
/// <param name="path">Its dotted name in the script's global table.</param>
/// <param name="members">The names of the members to expose besides those that carry attributes; "New" stands for the constructors.</param>
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class ScriptForeignTypeAttribute(Type type, string path, params string[] members) : Attribute
{
    public Type Type { get; } = type;

    public string Path { get; } = path;

    public string[] Members { get; } = members;
}
