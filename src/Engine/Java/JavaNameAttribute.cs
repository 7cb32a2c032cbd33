namespace Engine;

/// <summary>
/// Registers a class as the emulation of a Java class: its public members are called by their own names and exact types. On a
/// parameter it names the interface that a proxy must have.
/// </summary>
/// <param name="name">The full Java name.</param>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Parameter)]
public sealed class JavaNameAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
