namespace Engine;

/// <summary>Lets scripts pass NaN for a parameter. Elsewhere it is an error, since it spreads from one value to all others.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class AllowNaNAttribute : Attribute;
