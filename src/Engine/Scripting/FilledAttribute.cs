namespace Engine;

/// <summary>Marks a list that the method fills. Scripts, whose tables become new lists, find the result in the table that they have given.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class FilledAttribute : Attribute;
