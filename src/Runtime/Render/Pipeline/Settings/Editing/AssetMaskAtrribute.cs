namespace SrpEngine;

/// <summary>Marks an integer field whose bits are kinds of assets, named in <see cref="ModulesSetting.assetMaskNames"/>. For editors.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AssetMaskAtrribute : Attribute;
