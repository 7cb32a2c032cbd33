namespace Brennik;

/// <summary>Tells editors that a field holds the name of an event of the <see cref="UIEventTable"/>.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EventNameAttribute : Attribute;
