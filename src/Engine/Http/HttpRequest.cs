using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Text;

namespace Engine;

/// <summary>
/// A request to a web server, or for a local file under "file://". It runs in the background; its properties change only
/// between frames. A bad URL is a network error like any other, never an exception.
/// </summary>
[ScriptType("Engine.Networking.HttpRequest")]
public sealed partial class HttpRequest : AsyncOperation, IDisposable
{
    private readonly byte[]? content;
    private readonly DownloadHandler? handler;
    private readonly List<KeyValuePair<string, string>> headers = [];

    /// <param name="url">The URL.</param>
    /// <param name="method">"GET", "POST" or any other.</param>
    /// <param name="content">The bytes to send along.</param>
    /// <param name="handler">Takes the body; without one it is kept in memory.</param>
    [ScriptMember]
    public HttpRequest([AllowNull] string url, string method = "GET", byte[]? content = null, DownloadHandler? handler = null)
    {
        Url = url ?? "";
        Method = method;
        this.content = content;
        this.handler = handler;
    }

    [ScriptMember] public string Url { get; }

    [ScriptMember] public string Method { get; }

    /// <summary>Seconds from sending to the last byte; 0 waits as long as the connection lives.</summary>
    [ScriptMember] public int Timeout { get; set; }

    /// <summary>Seconds after which a server that can't be reached is given up; 0 leaves it to the system.</summary>
    public float ConnectTimeout { get; set; }

    /// <summary>The request has failed because no connection could be made.</summary>
    public bool IsUnreachable => IsDone && transfer!.IsUnreachable;

    /// <summary>Seconds without any data from the server after which the request fails; 0 waits forever.</summary>
    public float StallTimeout { get; set; }

    /// <summary>The request has failed because of its <see cref="StallTimeout"/>.</summary>
    public bool HasStalled => IsDone && transfer!.HasStalled;

    /// <summary>The request has failed because its body is longer than the <see cref="UnpackLimit"/>, which another attempt won't change.</summary>
    public bool IsTooLong => IsDone && transfer!.IsTooLong;

    /// <summary>The status code; 0 until the response arrives.</summary>
    [ScriptMember] public int ResponseCode => responseHead?.Code ?? 0;

    /// <summary>Bytes of the body that have arrived so far.</summary>
    [ScriptMember] public ulong BytesReceived { get; private set; }

    [ScriptMember]
    public override float Progress =>
        IsDone && !IsNetworkError ? 1f : responseHead is { Length: > 0 } known ? Maths.Clamp01((float)BytesReceived / known.Length) : 0f;

    /// <summary>There is no complete response: bad URL, no connection, truncated body, timeout or abort.</summary>
    [ScriptMember] public bool IsNetworkError { get; private set; }

    /// <summary>The server has answered with a status of 400 or above.</summary>
    [ScriptMember] public bool IsHttpError => IsDone && ResponseCode >= 400;

    /// <summary>The whole body once the request is done, also that of an error status; empty if a handler took it.</summary>
    [ScriptMember] public byte[] Data { get; private set; } = [];

    /// <summary>What had arrived of the body when the connection broke.</summary>
    public byte[] PartialData { get; private set; } = [];

    /// <summary>The body as UTF-8 text.</summary>
    [ScriptMember] public string Text => TextAsset.Read(Data);

    [ScriptMember] public static HttpRequest Get([AllowNull] string url) => new(url);

    public static HttpRequest PostForm(string url, string text) => PostForm(url, Encoding.UTF8.GetBytes(text));

    /// <summary>Posts the whole text as one URL-encoded value.</summary>
    [ScriptMember]
    public static HttpRequest PostForm([AllowNull] string url, byte[] text)
    {
        var request = new HttpRequest(url, "POST", WebUtility.UrlEncodeToBytes(text, 0, text.Length));
        request.SetHeader("Content-Type", "application/x-www-form-urlencoded");
        return request;
    }

    [ScriptMember] public static HttpRequest Put([AllowNull] string url, byte[] content) => new(url, "PUT", content);

    /// <summary>Headers go out in the order in which they were first set.</summary>
    [ScriptMember]
    public void SetHeader(string name, string value)
    {
        var header = KeyValuePair.Create(name, value);
        var old = headers.FindIndex(other => other.Key.Equals(name, StringComparison.OrdinalIgnoreCase));
        if (old >= 0)
            headers[old] = header;
        else
            headers.Add(header);
    }

    /// <summary>A response header; null if it isn't there.</summary>
    [ScriptMember]
    public string? GetResponseHeader(string name) => responseHead?.Headers.GetValueOrDefault(name);

    /// <summary>Starts the request and returns it, to be waited for.</summary>
    [ScriptMember]
    public HttpRequest Send()
    {
        if (transfer is not null)
            throw new InvalidOperationException("A request can be sent only once.");
        transfer = new HttpTransfer(Publish, isStreamed: handler is not null) { ConnectTimeout = TimeSpan.FromSeconds(ConnectTimeout) };
        transfer.Start(Url, Method, content, headers, Timeout, StallTimeout);
        return this;
    }

    /// <summary>Aborts the request, if it still runs, and frees the body.</summary>
    [ScriptMember]
    public void Dispose()
    {
        Data = PartialData = [];
        Abort("The request was aborted.");
    }
}
