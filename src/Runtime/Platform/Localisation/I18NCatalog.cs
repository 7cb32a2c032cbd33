namespace Brennik;

/// <summary>Says which file holds the translations into which language.</summary>
public sealed class I18NCatalog : DataAsset
{
    [Saved] internal CatalogEntry[] entries = [];

    /// <returns>The catalog's text asset, empty for the source language; and whether the language is listed at all.</returns>
    public (AssetID Asset, bool IsFound) FindCatalog(SystemLanguage language)
    {
        foreach (var entry in entries)
        {
            if (entry.Language == language)
                return (entry.Asset, true);
        }
        return (AssetID.Empty, false);
    }

    [Saved]
    public struct CatalogEntry
    {
        public SystemLanguage Language;

        [AssetType(typeof(TextAsset))]
        public AssetID Asset;
    }
}
