namespace Brennik;

/// <summary>One labelled choice of an integer field, for editors.</summary>
[AttributeUsage(AttributeTargets.Field, AllowMultiple = true)]
public sealed class EnumIntAttribute(string label, int value) : Attribute
{
    public string Label { get; } = label;

    public int Value { get; } = value;
}
