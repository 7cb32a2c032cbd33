using System.Globalization;
using System.Text;

namespace Brennik;

/// <summary>Writes log lines to a file, about once a second of game time. The file holds what this run has logged.</summary>
public sealed class LogFile : ILogAppender
{
    /// <summary>Seconds of game time.</summary>
    private const float WriteInterval = 1f;

    private readonly string filePath;
    private readonly StringBuilder waiting = new();
    private float lastWriteTime;
    private bool hasBegun;
    private bool hasFailed;

    /// <summary>Writes "DiagnosisLog.txt" in the folder "Log" of the user's data, by itself.</summary>
    public LogFile()
    {
        var folder = Application.PersistentDataFolder + "/Log";
        Directory.CreateDirectory(folder);
        filePath = folder + "/DiagnosisLog.txt";
        Scheduler.AddFrameListener(Update);
    }

    /// <summary>Writes this file, but only when <see cref="Write"/> is called.</summary>
    public LogFile(string filePath) => this.filePath = filePath;

    public void AppendLog(LogItem item)
    {
        lock (waiting)
        {
            waiting.Append(CultureInfo.InvariantCulture, $"[{item.Severity}][{item.ModuleName}][{item.RecordTime}]: {item.Message}").Append('\n');
        }
    }

    /// <summary>Writes the lines that have come since the last time.</summary>
    public void Write()
    {
        string lines;
        lock (waiting)
        {
            if (waiting.Length == 0)
                return;
            lines = waiting.ToString();
        }
        try
        {
            if (!hasBegun)
                File.Delete(filePath);
            File.AppendAllText(filePath, lines);
            hasBegun = true;
            hasFailed = false;
            lock (waiting)
            {
                waiting.Remove(0, lines.Length);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Told once and straight to the console: a line in this log would be the next to fail.
            if (!hasFailed)
                Log.Error($"The log can't be written to '{filePath}': {e.Message}");
            hasFailed = true;
        }
    }

    /// <summary>Empties the file and forgets the lines that wait.</summary>
    public void ClearLog()
    {
        lock (waiting)
        {
            waiting.Clear();
        }
        File.WriteAllText(filePath, "");
        hasBegun = true;
    }

    private void Update()
    {
        if (Time.Now < lastWriteTime + WriteInterval)
            return;
        lastWriteTime = Time.Now;
        Write();
    }
}
