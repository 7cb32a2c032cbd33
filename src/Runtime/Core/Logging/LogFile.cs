using System.Globalization;
using System.Text;

namespace Brennik;

/// <summary>
/// Writes log lines to a file, about once a second of game time. The file holds what this run has logged; of a very long log, the
/// beginning and the end.
/// </summary>
[OutlivesRestart]
public sealed class LogFile : ILogAppender
{
    /// <summary>Seconds of game time.</summary>
    private const float WriteInterval = 1f;

    /// <summary>Milliseconds until it tries again to write, as on a full disk.</summary>
    private const int RetryDelay = 1000;

    /// <summary>Bytes of the file, and characters that wait for it, from which the middle is left out.</summary>
    private const int MaxLength = 4 * 1024 * 1024;

    /// <summary>What then stays of the beginning, and as much of the end.</summary>
    private const int KeptLength = MaxLength / 4;

    private const string Gap = "\n[The middle of this log is left out.]\n";

    private readonly string filePath;
    private readonly StringBuilder pending = new();
    private float lastWriteTime;
    private bool hasTruncated;
    private bool hasFailed;
    private long retryTime;

    /// <summary>Writes "DiagnosisLog.txt" in the folder "Log" of the user's data, by itself.</summary>
    public LogFile()
    {
        var folder = Application.PersistentDataFolder + "/Log";
        Directory.CreateDirectory(folder);
        filePath = folder + "/DiagnosisLog.txt";
        Scheduler.AddFrameListener(Update, Lifetime.Program);
    }

    /// <summary>Writes this file, but only when <see cref="Write"/> is called.</summary>
    public LogFile(string filePath) => this.filePath = filePath;

    public void AppendLog(LogItem item)
    {
        lock (pending)
        {
            pending.Append(CultureInfo.InvariantCulture, $"[{item.Severity}][{item.ModuleName}][{item.RecordTime}]: {item.Message}").Append('\n');
            LimitPending();
        }
    }

    /// <summary>Writes the lines that have come since the last time.</summary>
    public void Write()
    {
        string lines;
        lock (pending)
        {
            if (pending.Length == 0 || Environment.TickCount64 < retryTime)
                return;
            lines = pending.ToString();
            pending.Clear();
        }
        try
        {
            if (!hasTruncated)
                File.Delete(filePath);
            else
                LimitFile();
            File.AppendAllText(filePath, lines);
            hasTruncated = true;
            hasFailed = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The error goes once and directly to the console, since a line in this log would fail too.
            if (!hasFailed)
                Log.Error($"The log can't be written to '{filePath}': {e.Message}");
            hasFailed = true;
            retryTime = Environment.TickCount64 + RetryDelay;
            lock (pending)
            {
                pending.Insert(0, lines);
                LimitPending();
            }
        }
    }

    /// <summary>Empties the file and discards the buffered lines.</summary>
    public void ClearLog()
    {
        lock (pending)
        {
            pending.Clear();
        }
        File.WriteAllText(filePath, "");
        hasTruncated = true;
    }

    private void LimitPending()
    {
        if (pending.Length > MaxLength)
            pending.Remove(KeptLength, pending.Length - 2 * KeptLength).Insert(KeptLength, Gap);
    }

    private void LimitFile()
    {
        using var file = new FileStream(filePath, FileMode.OpenOrCreate);
        if (file.Length <= MaxLength)
            return;
        var end = new byte[KeptLength];
        file.Position = file.Length - KeptLength;
        file.ReadExactly(end);
        file.Position = KeptLength;
        file.Write(Encoding.UTF8.GetBytes(Gap));
        file.Write(end);
        file.SetLength(file.Position);
    }

    private void Update()
    {
        if (Time.Now < lastWriteTime + WriteInterval)
            return;
        lastWriteTime = Time.Now;
        Write();
    }
}
