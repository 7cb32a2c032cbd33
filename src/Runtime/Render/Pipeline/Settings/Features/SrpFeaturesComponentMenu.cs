namespace SrpEngine;

/// <summary>Says for which class of features a class of settings is, and where an editor offers it.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class SrpFeaturesComponentMenu(string menu, Type typeFeature) : Attribute
{
    public readonly string menu = menu;
    public readonly Type typeFeature = typeFeature;
}
