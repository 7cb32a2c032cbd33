namespace Engine;

/// <summary>
/// Opens an extension method to scripts as a variable of the type that it extends: with no further parameter it reads the
/// variable, with one it writes it.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ScriptVariableAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
