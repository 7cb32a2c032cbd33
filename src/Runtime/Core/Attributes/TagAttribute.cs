namespace Brennik;

/// <summary>Editors show the text field as a tag.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TagAttribute : Attribute;
