namespace Brennik;

/// <summary>Says which font shows which language.</summary>
public sealed class I18NFont : DataAsset
{
    [Saved] internal FontEntry[] entries = [];

    /// <returns>Empty if the language isn't listed.</returns>
    public AssetID FindFont(SystemLanguage language)
    {
        foreach (var entry in entries)
        {
            if (entry.Language == language)
                return entry.Asset;
        }
        return AssetID.Empty;
    }

    [Saved]
    public struct FontEntry
    {
        public SystemLanguage Language;

        [AssetType(typeof(Font))]
        public AssetID Asset;
    }
}
