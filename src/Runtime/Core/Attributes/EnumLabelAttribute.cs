namespace Brennik;

/// <summary>How editors name an enumeration or one of its values, and in which order they list them.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EnumLabelAttribute(string? label = null, params int[] enumOrder) : Attribute
{
    public string? Label { get; } = label;

    public int[] EnumOrder { get; } = enumOrder;
}
