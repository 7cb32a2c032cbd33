namespace Engine;

/// <summary>
/// Exposes all public members of a type to scripts. It gets no global name: scripts hold its objects, or find it by the full
/// name of the type with <c>reflect</c>.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Interface, Inherited = false)]
public sealed class ScriptOpenAttribute : Attribute;
