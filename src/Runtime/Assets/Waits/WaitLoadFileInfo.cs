/*
 * Turns a finished HTTP request into a parsed FileInfo or an Error, as a side effect of polling
 * StillWaiting.
 */
namespace Brennik;

/// <summary>Waits for the list of bundle sizes.</summary>
[ScriptOpen]
public sealed class WaitLoadFileInfo : WaitInstruction
{
    private HttpRequest? request;

    internal WaitLoadFileInfo(AssetBundleFileInfo fileInfo, HttpRequest? request)
    {
        FileInfo = fileInfo;
        this.request = request;
    }

    public AssetBundleFileInfo FileInfo { get; }

    public string? Error { get; private set; }

    public bool StillWaiting
    {
        get
        {
            // Null if no request was given or an earlier poll has already handled it.
            if (request is null)
                return false;
            if (!request.IsDone)
                return true;
            FileInfo.LoadComplete();
            Error = request.IsHttpError ? $"Http error code: {request.ResponseCode}" : request.Error;
            // Parses only after a successful download, so a request error is kept.
            if (Error is null && !FileInfo.Parse(request.Text))
                Error = "Parse file info file failed.";
            request.Dispose();
            // Later polls then return false without touching the disposed request.
            request = null;
            return false;
        }
    }

    public override bool KeepWaiting => StillWaiting;
}
