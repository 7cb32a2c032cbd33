using System.Diagnostics.CodeAnalysis;

namespace Brennik;

/// <summary>Writes the body of a web request to a file while it arrives.</summary>
[ScriptType]
public sealed class DownloadHandlerBundle : DownloadHandler
{
    private readonly string path;
    private readonly int size;
    private DownloadBuffer? downloadBuffer;

    /// <param name="path">The file.</param>
    /// <param name="size">The expected bytes; any other number is a failure.</param>
    /// <param name="cb">Receives whether the file was written, and the user data.</param>
    /// <param name="cbData">User data for the callback.</param>
    [ScriptMember]
    public DownloadHandlerBundle([AllowNull] string path, int size, Action<bool, int>? cb, int cbData) : this(path, size, cb, cbData, 0)
    {
    }

    /// <inheritdoc cref="DownloadHandlerBundle(string, int, Action{bool, int}, int)"/>
    /// <param name="preallocatedBufferSize">The chunk size in bytes.</param>
    [ScriptMember]
    public DownloadHandlerBundle([AllowNull] string path, int size, Action<bool, int>? cb, int cbData, int preallocatedBufferSize)
        : base(new byte[preallocatedBufferSize])
    {
        this.path = path ?? "";
        this.size = size;
        downloadBuffer = DownloadBufferMgr.GetBuffer(size);
        downloadBuffer.StarReceiveData(this.path, size, cb, cbData);
    }

    /// <summary>How eagerly the file is written; 0 writes everything at once.</summary>
    [ScriptMember] public void SetPriority(int priority) => downloadBuffer?.SetPriority(priority);

    /// <summary>The request has ended, whether or not it succeeded.</summary>
    [ScriptMember]
    public void OnDestroy()
    {
        var buffer = downloadBuffer;
        downloadBuffer = null;
        buffer?.StopReceiveData();
    }

    public override void ReceiveContentLength(long contentLength)
    {
        if (contentLength != size)
            Log.Info($"[DownloadHandlerBundle] ReceiveContentLength Not Same Expect:{size} Got:{contentLength} Path:{path}");
    }

    public override bool ReceiveData(byte[]? data, int dataLength)
    {
        if (data is null || dataLength <= 0 || downloadBuffer is null)
            return false;
        downloadBuffer.ReceiveData(data, dataLength);
        return !downloadBuffer.IsStoped;
    }
}
