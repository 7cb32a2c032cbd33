namespace Brennik;

/// <summary>
/// The buffers through which downloads go to the disk. Scripts make as many of each size as they want; the host calls
/// <see cref="Update"/> in every frame.
/// </summary>
[ScriptType]
public static partial class DownloadBufferMgr
{
    /// <summary>All buffers in order of creation.</summary>
    private static readonly PerGame<List<DownloadBuffer>> activeBuffers =
        new(static () => [], static ended => ended.ForEach(static buffer => buffer.OnDestory(isGameStop: true)));

    /// <summary>The free buffers, keyed by size.</summary>
    private static readonly PerGame<SortedList<int, Queue<DownloadBuffer>>> freeBuffers = new(static () => []);

    /// <summary>The minimum number of bytes in one flush.</summary>
    [ScriptMember, OutlivesRestart] public static int MinWriteSize { get; set; } = 1024;

    /// <summary>Seconds between two writes of one download; a higher priority shortens them.</summary>
    [ScriptMember, OutlivesRestart] public static float WriteCD { get; set; }

    /// <summary>Enables the statistics overlay.</summary>
    [ScriptMember, OutlivesRestart]
    public static bool IsDebug
    {
        get;
        set
        {
            field = value;
            foreach (var buffer in activeBuffers.Value)
                buffer.IsDebug = value;
        }
    }

    /// <summary>Adds a free buffer.</summary>
    /// <param name="size">The capacity in bytes; 0 writes everything straight to the disk.</param>
    [ScriptMember]
    public static void CreateBuffer(int size)
    {
        var buffer = new DownloadBuffer(size) { IsDebug = IsDebug };
        if (!freeBuffers.Value.TryGetValue(size, out var free))
            freeBuffers.Value.Add(size, free = []);
        free.Enqueue(buffer);
        activeBuffers.Value.Add(buffer);
    }

    /// <summary>Destroys buffers of one size, free ones first.</summary>
    /// <param name="size">The capacity in bytes.</param>
    /// <param name="count">How many to destroy; a value below 1 means all.</param>
    [ScriptMember]
    public static void DestoryBuffer(int size, int count = 0)
    {
        if (!freeBuffers.Value.TryGetValue(size, out var free))
            return;
        var chosen = new List<DownloadBuffer>();
        while ((count < 1 || chosen.Count < count) && free.TryDequeue(out var buffer))
            chosen.Add(buffer);
        foreach (var buffer in activeBuffers.Value)
        {
            if (buffer.BufferLength == size && (count < 1 || chosen.Count < count) && !chosen.Contains(buffer))
                chosen.Add(buffer);
        }
        Destroy(chosen, isGameStop: false);
    }

    /// <param name="isGameStop">Suppresses the completion callbacks of running downloads.</param>
    [ScriptMember]
    public static void DestoryAllBuffer(bool isGameStop = false)
    {
        freeBuffers.Value.Clear();
        Destroy([.. activeBuffers.Value], isGameStop);
    }

    [ScriptMember]
    public static void OnGameStop()
    {
        DestoryAllBuffer(isGameStop: true);
        Totals.Value = new Statistics();
    }

    /// <summary>Runs once per frame.</summary>
    [ScriptMember]
    public static void Update()
    {
        var now = Time.RealNow;
        // A download that ends may start another one.
        var buffers = activeBuffers.Value;
        for (var i = 0; i < buffers.Count; i++)
            buffers[i].Update(now);
        if (IsDebug)
            Totals.Value.Count(now);
    }

    /// <summary>The smallest free buffer in which the size fits, else the largest one; a new unbuffered one if none is free.</summary>
    internal static DownloadBuffer GetBuffer(int size)
    {
        Queue<DownloadBuffer>? chosen = null;
        foreach (var (length, free) in freeBuffers.Value)
        {
            if (free.Count == 0)
                continue;
            chosen = free;
            if (length >= size)
                break;
        }
        if (chosen is not null)
            return chosen.Dequeue();
        Log.Info("自动创建一个大小为0的buffer");
        CreateBuffer(0);
        return freeBuffers.Value[0].Dequeue();
    }

    internal static void ReleaseBuffer(DownloadBuffer buffer)
    {
        if (freeBuffers.Value.TryGetValue(buffer.BufferLength, out var free))
            free.Enqueue(buffer);
    }

    private static void Destroy(List<DownloadBuffer> buffers, bool isGameStop)
    {
        activeBuffers.Value.RemoveAll(buffers.Contains);
        foreach (var buffer in buffers)
            buffer.OnDestory(isGameStop);
    }
}
