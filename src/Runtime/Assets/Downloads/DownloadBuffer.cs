namespace Brennik;

/// <summary>
/// A ring buffer that collects the data of a download and flushes it to disk in larger chunks. It is reused for one download after
/// the other.
/// </summary>
internal sealed partial class DownloadBuffer(int bufferLength)
{
    /// <summary>Above this fill fraction the buffer is flushed even if it holds less than the minimum write size.</summary>
    private const float FlushThreshold = 0.8f;

    private readonly byte[] buffer = new byte[bufferLength];

    /// <summary>The read position of the ring: the oldest byte that hasn't been flushed.</summary>
    private int beginPtr;

    private AtomicFile? file;
    private string path = "";
    private Action<bool, int>? cb;
    private int cbData;
    private int priority = 1;
    private float timeStamp;
    private bool isServing;
    private bool isFaild;
    private bool isFinished;
    private bool isDestroyed;

    public int BufferLength => buffer.Length;

    /// <summary>The number of buffered bytes.</summary>
    public int UsedCache { get; private set; }

    /// <summary>The expected bytes of the download.</summary>
    public int FileSize { get; private set; }

    public int ReceivedSize { get; private set; }

    /// <summary>The buffer takes no more bytes.</summary>
    public bool IsStoped => isFaild || isDestroyed;

    public void SetPriority(int value) => priority = Math.Max(value, 0);

    /// <param name="target">The file, which keeps its old content until the new one is complete.</param>
    /// <param name="size">The expected bytes.</param>
    /// <param name="complete">Receives whether the download succeeded, and the user data.</param>
    /// <param name="data">User data for the callback.</param>
    public void StarReceiveData(string target, int size, Action<bool, int>? complete, int data)
    {
        path = target;
        FileSize = size;
        cb = complete;
        cbData = data;
        isServing = true;
        isFinished = false;
        if (File.Exists(path))
            Log.Error($"[DownloadBuffer] BigBug, exists {path}");
        Try(() => file = size > 0 ? StagingFolder.CreateFile(path) : throw new IOException($"The size {size} is invalid."), "CreateFile Faild");
    }

    public void ReceiveData(byte[] data, int length)
    {
        if (isDestroyed)
            return;
        ReceivedSize += length;
        CountReceived(length);
        // A server that sends more than that may never stop.
        if (ReceivedSize > FileSize)
            Fail();
        if (isFaild)
            return;
        var chunk = data.AsMemory(0, length);
        if (priority == 0 || length > buffer.Length)
        {
            Flush(UsedCache);
            var unbuffered = priority == 0 ? length : length - buffer.Length;
            WriteToDisk(chunk[..unbuffered]);
            chunk = chunk[unbuffered..];
        }
        else
        {
            Flush(length - (buffer.Length - UsedCache));
        }
        Enqueue(chunk.Span);
    }

    /// <summary>The request has ended. The callback comes when all bytes are on the disk.</summary>
    public void StopReceiveData()
    {
        isFinished = true;
        if (ReceivedSize != FileSize)
            Fail();
        CompleteIfOver();
    }

    /// <summary>Flushes if a write is due. A higher priority writes more often and more at once, priority 0 everything.</summary>
    public void Update(float nowTime)
    {
        if (IsStoped || UsedCache == 0)
            return;
        if (priority == 0)
        {
            Flush(UsedCache);
            return;
        }
        if (nowTime < timeStamp)
            return;
        timeStamp = nowTime + DownloadBufferMgr.WriteCD / priority;
        var fillFraction = (float)UsedCache / buffer.Length;
        if (UsedCache >= DownloadBufferMgr.MinWriteSize || fillFraction >= FlushThreshold || isFinished)
            Flush(Math.Min(DownloadBufferMgr.MinWriteSize + Maths.RoundToInt(fillFraction * UsedCache * priority / 10f), UsedCache));
    }

    /// <summary>Destroys the buffer and fails the download that uses it.</summary>
    /// <param name="isGameStop">Suppresses the completion callback.</param>
    public void OnDestory(bool isGameStop)
    {
        var (isInterrupted, complete, data) = (isServing, cb, cbData);
        isDestroyed = true;
        Clear();
        if (isInterrupted && !isGameStop)
            complete.Raise(false, data);
    }

    /// <summary>Discards an incomplete file and resets the buffer for the next download.</summary>
    public void Clear()
    {
        file?.Dispose();
        file = null;
        cb = null;
        cbData = 0;
        priority = 1;
        beginPtr = UsedCache = FileSize = ReceivedSize = 0;
        isServing = isFaild = isFinished = false;
    }

    private void Enqueue(ReadOnlySpan<byte> chunk)
    {
        if (isFaild)
            return;
        var start = (beginPtr + UsedCache) % Math.Max(buffer.Length, 1);
        var first = Math.Min(chunk.Length, buffer.Length - start);
        chunk[..first].CopyTo(buffer.AsSpan(start));
        chunk[first..].CopyTo(buffer);
        UsedCache += chunk.Length;
        CountKept(chunk.Length);
    }

    /// <summary>Writes the oldest bytes to the file.</summary>
    private void Flush(int count)
    {
        if (count <= 0 || IsStoped)
            return;
        var first = Math.Min(count, buffer.Length - beginPtr);
        WriteToDisk(buffer.AsMemory(beginPtr, first));
        WriteToDisk(buffer.AsMemory(0, count - first));
        UsedCache -= count;
        beginPtr = UsedCache == 0 ? 0 : (beginPtr + count) % buffer.Length;
        CountWriteOut();
        CompleteIfOver();
    }

    private void WriteToDisk(ReadOnlyMemory<byte> bytes)
    {
        if (bytes.IsEmpty || isFaild)
            return;
        Try(() => file!.Write(bytes.Span), "WriteData2Disk Faild");
        CountWritten(bytes.Length);
    }

    private void CompleteIfOver()
    {
        if (!isFinished || isDestroyed || (!isFaild && UsedCache > 0))
            return;
        if (!isFaild)
            Try(file!.Commit, "CloseWriter Error");
        var (isSuccess, complete, data) = (!isFaild, cb, cbData);
        CountCompletion(isSuccess);
        Clear();
        DownloadBufferMgr.ReleaseBuffer(this);
        complete.Raise(isSuccess, data);
    }

    private void Fail()
    {
        if (isFaild)
            return;
        isFaild = true;
        if (IsDebug)
            Log.Error($"[DownloadBuffer]下载失败:path:{path} totalSize:{FileSize} receivedSize:{ReceivedSize}");
        if (file is null)
            return;
        Log.Info($"[DownloadBuffer] Try Delete {path} {FileSize} {ReceivedSize}");
        Try(file.Dispose, "Delete Faild");
        file = null;
    }

    private void Try(Action access, string message)
    {
        try
        {
            access();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[DownloadBuffer] {message} {path} {e.Message}");
            Fail();
        }
    }
}
