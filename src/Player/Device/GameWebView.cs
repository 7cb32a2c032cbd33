namespace Player.Device;

[JavaName("com.brennik.android.GameWebView")]
internal static class GameWebView
{
    /// <summary>Shows the address; whether it is opened in the browser is up to the user.</summary>
    public static void open(string url)
    {
        if (Uri.TryCreate(url, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps))
        {
            DeviceScreen.Show(new DeviceDialog("Web page", address.AbsoluteUri)
            {
                Yes = ("Open in browser", () => SDL.SDL3.SDL_OpenURL(address.AbsoluteUri)),
                No = ("Close", static () => { }),
            });
        }
        else
        {
            Log.Warning($"[Device]Not an HTTP or HTTPS URL: {url}");
        }
    }
}
