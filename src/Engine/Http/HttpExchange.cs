using System.Net;
using System.Net.Http.Headers;

namespace Engine;

/// <summary>
/// One request and the redirects that follow it. What identifies the player, such as a login's cookie, goes to the server that it is for and
/// to no other.
/// </summary>
internal sealed class HttpExchange(HttpMethod method, Uri address, byte[]? content, IEnumerable<KeyValuePair<string, string>> headers)
{
    private const int MaxRedirects = 50;

    private static readonly string[] HeadersForOneServer = ["Authorization", "Cookie", "Host"];

    private static readonly CookieContainer Cookies = new();

    private readonly List<KeyValuePair<string, string>> headers = [.. headers];

    /// <summary>Zero leaves it to the client's own limit.</summary>
    public TimeSpan ConnectTimeout { get; init; }

    /// <exception cref="HttpRequestException">There is no answer, or only redirects.</exception>
    public async Task<HttpResponseMessage> Run(CancellationToken cancel)
    {
        for (var redirects = 0; redirects <= MaxRedirects; redirects++)
        {
            var response = await HttpConnections.Send(CreateMessage, ConnectTimeout, cancel);
            KeepCookies(response);
            if ((int)response.StatusCode is not (300 or 301 or 302 or 303 or 307 or 308) || response.Headers.Location is not { } location)
                return response;
            response.Dispose();
            var next = new Uri(address, location);
            if (address.Scheme == Uri.UriSchemeHttps && next.Scheme != Uri.UriSchemeHttps)
                break;
            Redirect(next, (int)response.StatusCode);
        }
        throw new HttpRequestException("The server redirects in a loop or to an insecure URL.");
    }

    private void Redirect(Uri next, int code)
    {
        if (Uri.Compare(address, next, UriComponents.SchemeAndServer, UriFormat.UriEscaped, StringComparison.OrdinalIgnoreCase) != 0)
            headers.RemoveAll(static header => HeadersForOneServer.Contains(header.Key, StringComparer.OrdinalIgnoreCase));
        address = next;
        // As browsers do.
        if (code == 303 ? method != HttpMethod.Head : method == HttpMethod.Post && code < 303)
        {
            (method, content) = (HttpMethod.Get, null);
            headers.RemoveAll(static header => header.Key.StartsWith("Content-", StringComparison.OrdinalIgnoreCase));
        }
    }

    private HttpRequestMessage CreateMessage()
    {
        var message = new HttpRequestMessage(method, address);
        if (content is not null)
            message.Content = new ByteArrayContent(content);
        foreach (var (name, value) in headers)
            Add(message, name, value);
        AddCookies(message);
        // Of a compressed answer nobody knows how much is still to come.
        if (!message.Headers.Contains("Accept-Encoding"))
            message.Headers.TryAddWithoutValidation("Accept-Encoding", "identity");
        return message;
    }

    private static void Add(HttpRequestMessage message, string name, string value)
    {
        // HttpClient would send a line break unescaped, which allows header injection.
        var isValid = value.AsSpan().IndexOfAny('\r', '\n', '\0') < 0;
        if (isValid && message.Headers.TryAddWithoutValidation(name, value))
            return;
        message.Content ??= new ByteArrayContent([]);
        if (!isValid || !message.Content.Headers.TryAddWithoutValidation(name, value))
            throw new FormatException($"The header '{name}' can't be sent.");
    }

    /// <summary>Adds the server's cookies to those that the caller has set himself, of which none is sent twice.</summary>
    private void AddCookies(HttpRequestMessage message)
    {
        var own = headers.Find(static header => header.Key.Equals("Cookie", StringComparison.OrdinalIgnoreCase)).Value ?? "";
        var names = own.Split(';').Select(NameOf).ToHashSet();
        var all = Cookies.GetCookieHeader(address).Split("; ").Where(cookie => cookie.Length > 0 && !names.Contains(NameOf(cookie)));
        if (own.Length > 0)
            all = all.Prepend(own);
        message.Headers.Remove("Cookie");
        if (string.Join("; ", all) is { Length: > 0 } text)
            message.Headers.TryAddWithoutValidation("Cookie", text);

        static string NameOf(string cookie) => cookie.Split('=')[0].Trim();
    }

    private void KeepCookies(HttpResponseMessage response)
    {
        foreach (var cookie in response.Headers.TryGetValues("Set-Cookie", out var cookies) ? cookies : [])
        {
            try
            {
                Cookies.SetCookies(address, cookie);
            }
            catch (CookieException)
            {
                // It is for another server, say.
            }
        }
    }
}
