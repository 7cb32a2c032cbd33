namespace Brennik;

/// <summary>Lets scripts read how many bytes a request has downloaded.</summary>
public static class WebRequestExteions
{
    /// <summary>Bytes of the response that have arrived so far.</summary>
    [ScriptMember] public static double GetByteDownloads(this HttpRequest request) => request.BytesReceived;
}
