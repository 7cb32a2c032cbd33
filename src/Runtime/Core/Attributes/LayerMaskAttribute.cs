namespace Brennik;

/// <summary>Editors show the integer field as a set of layers.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class LayerMaskAttribute : Attribute;
