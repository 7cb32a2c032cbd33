namespace Engine;

/// <summary>
/// Exposes an extension method to scripts as a property of the type that it extends: with no further parameter it is the
/// getter, with one the setter.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ScriptVariableAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
