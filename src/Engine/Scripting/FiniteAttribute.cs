namespace Engine;

/// <summary>
/// Refuses infinity and NaN from scripts where an object or a clock would be lost for good, since all that is computed from them is
/// the same. Everywhere else numbers arrive as they are: a bar with 0 of 0 is just empty. On a method it counts for all parameters.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field | AttributeTargets.Method | AttributeTargets.Parameter)]
public sealed class FiniteAttribute : Attribute;
