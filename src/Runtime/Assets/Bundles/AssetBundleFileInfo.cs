using System.Globalization;

namespace Brennik;

/// <summary>The sizes of the bundles on the server, which publishes them in one list: alternating names and sizes.</summary>
[ScriptType(HasNew = true)]
public sealed class AssetBundleFileInfo
{
    private readonly Dictionary<string, int> sizeTable = new(StringComparer.Ordinal);
    private WaitLoadFileInfo? wait;

    public bool Loaded { get; private set; }

    public bool Loading => wait is not null;

    /// <summary>The bundle's size, or 0 if it isn't listed.</summary>
    [ScriptMember]
    public int GetSize(string name) => sizeTable.GetValueOrDefault(name);

    /// <summary>Fetches the list, unless it is already loaded or loading.</summary>
    internal WaitLoadFileInfo Load(string url)
    {
        if (wait is not null)
            return wait;
        if (Loaded)
            return new WaitLoadFileInfo(this, null);
        Log.Info($"Start Load File Info: {url}");
        return wait = new WaitLoadFileInfo(this, new HttpRequest(url) { StallTimeout = HostSettings.Current.DownloadStallSeconds }.Send());
    }

    internal void LoadComplete() => wait = null;

    /// <returns>False if the list is malformed; the entries before the error are kept.</returns>
    internal bool Parse(string data)
    {
        sizeTable.Clear();
        var tokens = data.Split(['\n', ' '], StringSplitOptions.RemoveEmptyEntries);
        if (tokens.Length % 2 != 0)
        {
            Log.Error($"[AssetBundleInfo] Parse Length Fail1: {data}");
            return false;
        }
        for (var i = 0; i < tokens.Length; i += 2)
        {
            if (!int.TryParse(tokens[i + 1], NumberStyles.Integer, CultureInfo.InvariantCulture, out var size))
            {
                Log.Error($"[AssetBundleInfo] Parse Token Fail: {tokens[i + 1]}");
                return false;
            }
            sizeTable[tokens[i]] = size;
        }
        Loaded = true;
        return true;
    }
}
