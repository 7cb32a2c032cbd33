namespace SrpEngine;

/// <summary>Marks a field that editors show but don't change.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NoneEditAttribute : Attribute;
