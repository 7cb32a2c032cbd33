namespace Brennik;

/// <summary>Tells editors which type of asset an <see cref="AssetID"/> field must name.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AssetTypeAttribute(Type assetType) : Attribute
{
    public Type AssetType { get; } = assetType;
}
