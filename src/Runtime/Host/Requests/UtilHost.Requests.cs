using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Brennik;

// Requests to web servers. Each runs as a routine of the root and ends with it.
public static partial class UtilHost
{
    private const int DefaultTimeout = 60;

    /// <param name="url">The address.</param>
    /// <param name="complete">Receives whether it succeeded, and the response or the error.</param>
    /// <param name="timeout">Seconds.</param>
    [ScriptMember]
    public static void RequestGet([AllowNull] string url, Action<bool, string>? complete = null, int timeout = DefaultTimeout) =>
        Run(HttpRequest.Get(url), timeout, request => Complete(request, complete, Failed(request)));

    [ScriptMember]
    public static void RequestPost([AllowNull] string url, byte[] postData, Action<bool, string>? complete = null, int timeout = DefaultTimeout) =>
        Run(HttpRequest.PostForm(url, postData), timeout, request => Complete(request, complete, Failed(request)));

    /// <summary>Writes the response to a file, creating its folder if necessary.</summary>
    [ScriptMember]
    public static void Download([AllowNull] string url, [AllowNull] string path, Action<bool, string>? complete, int timeout = DefaultTimeout) =>
        Run(HttpRequest.Get(url), timeout, request =>
        {
            if (Failed(request))
            {
                complete.Raise(false, request.Error ?? "");
                return;
            }
            try
            {
                RuntimeAssetHelper.WriteWebRequestData(path ?? "", request);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException or NotSupportedException)
            {
                Log.Error($"DownloadHelper Exception:{e.Message}");
                complete.Raise(false, "Exception");
                return;
            }
            complete.Raise(true, "");
        });

    /// <summary>Sends a file. Reports true and the server's answer, whatever its status, or false and the error if there is none.</summary>
    /// <returns>False if the file can't be read; then nothing is sent.</returns>
    [ScriptMember]
    public static bool Upload([AllowNull] string url, [AllowNull] string path, Action<bool, string>? complete, int timeout = DefaultTimeout)
    {
        byte[] content;
        try
        {
            content = File.ReadAllBytes(path ?? "");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException or NotSupportedException)
        {
            Log.Error($"Upload Exception:{e.Message}");
            return false;
        }
        Run(HttpRequest.Put(url, content), timeout, request => Complete(request, complete, request.IsNetworkError));
        return true;
    }

    internal static void Run(HttpRequest request, int timeout, Action<HttpRequest> end)
    {
        if (GameRoot.Instance is not { } root || root == null)
        {
            request.Dispose();
            Log.Warning($"There is no root to run the request of {request.Url}.");
            return;
        }
        request.Timeout = timeout;
        root.StartRoutine(Steps());

        IEnumerator Steps()
        {
            using (request)
            {
                yield return request.Send();
                end(request);
            }
        }
    }

    private static void Complete(HttpRequest request, Action<bool, string>? complete, bool hasFailed) =>
        complete.Raise(!hasFailed, hasFailed ? request.Error ?? "" : request.Text);

    private static bool Failed(HttpRequest request) => request.IsNetworkError || request.IsHttpError;
}
