namespace Brennik;

/// <summary>Compares asset identities in tables that ask for a comparer.</summary>
public sealed class AssetIDComparer : IEqualityComparer<AssetID>
{
    public static AssetIDComparer Default { get; } = new();

    public bool Equals(AssetID x, AssetID y) => x.Equals(y);

    public int GetHashCode(AssetID assetID) => assetID.GetHashCode();
}
