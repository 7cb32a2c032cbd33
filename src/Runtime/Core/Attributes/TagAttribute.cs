namespace Brennik;

/// <summary>Editors show the string field as a tag.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TagAttribute : Attribute;
