namespace Brennik;

/// <summary>Editors show the integer field as a layer.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class LayerAttribute : Attribute;
