using System.Globalization;
using System.Text;

namespace Brennik;

/// <summary>Writes log lines to a file, about once a second of game time. The file holds what this run has logged.</summary>
[OutlivesRestart]
public sealed class LogFile : ILogAppender
{
    /// <summary>Seconds of game time.</summary>
    private const float WriteInterval = 1f;

    /// <summary>Milliseconds until it tries again to write, as on a full disk.</summary>
    private const int RetryDelay = 1000;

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
        }
        try
        {
            if (!hasTruncated)
                File.Delete(filePath);
            File.AppendAllText(filePath, lines);
            hasTruncated = true;
            hasFailed = false;
            lock (pending)
            {
                pending.Remove(0, lines.Length);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The error goes once and directly to the console, since a line in this log would fail too.
            if (!hasFailed)
                Log.Error($"The log can't be written to '{filePath}': {e.Message}");
            hasFailed = true;
            retryTime = Environment.TickCount64 + RetryDelay;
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

    private void Update()
    {
        if (Time.Now < lastWriteTime + WriteInterval)
            return;
        lastWriteTime = Time.Now;
        Write();
    }
}
