namespace Brennik;

/// <summary>Editors show the enumeration field as a flags mask.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EnumMaskAttribute : Attribute;
