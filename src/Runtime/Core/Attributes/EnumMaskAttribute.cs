namespace Brennik;

/// <summary>Editors show the enumeration field as a set of switches.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EnumMaskAttribute : Attribute;
