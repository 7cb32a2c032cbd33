namespace SrpEngine;

/// <summary>Marks an enumeration of which editors let several be chosen.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EnumMultiAttribute : Attribute;
