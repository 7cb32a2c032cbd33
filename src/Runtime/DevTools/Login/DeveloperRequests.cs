namespace Brennik;

/// <summary>The web requests of the developer tools. They don't belong to the root, so a restart doesn't cancel them.</summary>
internal static class DeveloperRequests
{
    private const int Timeout = 60; // seconds

    /// <summary>Calls back on the main thread with the body, or with null after a failure.</summary>
    public static void Get(string url, Action<byte[]?> complete)
    {
        var request = new HttpRequest(url) { Timeout = Timeout };
        request.Send().Completed += _ => complete(BodyOf(request));
    }

    /// <summary>Blocks the main thread until the body has arrived; null after a failure.</summary>
    public static byte[]? GetNow(string url)
    {
        using var request = new HttpRequest(url) { Timeout = Timeout / 2 };
        request.Send().Wait();
        return BodyOf(request);
    }

    public static string Join(string url, string name) => $"{url.TrimEnd('/')}/{name}";

    private static byte[]? BodyOf(HttpRequest request) => request.IsNetworkError || request.IsHttpError ? null : request.Data;
}
