namespace SrpEngine;

/// <summary>The limits of a range field, and what editors say about it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class MinMaxFloatAttribute(float min, float max, string toolTip) : Attribute
{
    public readonly float min = min;
    public readonly float max = max;
    public readonly string toolTip = toolTip;
}
