using System.Text;

namespace Brennik;

// The address of the query with the parameters that identify this client.
internal sealed partial class HotFix
{
    public static string GetFixQueryUrl()
    {
        var urls = ChannelAgent.GetInitUrl();
        var url = urls.Length == 0 || Application.IsDevelopmentBuild ? HostSettings.Current.DevelopmentInitUrl : urls[(urls.LastIndexOf(',') + 1)..];
        return GetInitUrl(url);
    }

    /// <summary>Adds the client's values to an address; one with a "?" contains placeholders for them.</summary>
    public static string GetInitUrl(string queryUrl)
    {
        var data = Application.IsDevelopmentBuild ? "" : ChannelAgent.GetInitData();
        var base64 = Escaped(Convert.ToBase64String(Encoding.UTF8.GetBytes(data)));
        var (channel, version) = (Escaped(ChannelAgent.GetChannelID()), Escaped(Application.Version));
        var (device, system) = (Escaped(DeviceTool.GetDeviceID()), SystemName);
        if (queryUrl.Contains('?'))
        {
            var filled = queryUrl.Replace("{{plat}}", channel).Replace("{{pkg}}", version).Replace("{{asset}}", "")
                .Replace("{{device}}", device).Replace("{{os}}", system).Replace("{{speed}}", "fast");
            return data.Length > 0 ? filled.Replace("{{data}}", base64) : filled;
        }
        var url = $"{queryUrl}?plat={channel}&pkg={version}&device={device}&os={system}&speed=fast";
        return data.Length > 0 ? $"{url}&data={base64}" : url;
    }

    private static string SystemName => Application.Platform switch
    {
        Platform.Android => "android",
        Platform.Ios => "ios",
        Platform.Windows => "windows",
        _ => "unknown",
    };

    // Base64 contains characters that are reserved in URLs.
    private static string Escaped(string value) => Uri.EscapeDataString(value);
}
