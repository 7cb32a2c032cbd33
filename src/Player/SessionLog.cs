using System.Runtime.InteropServices;
using Brennik;

namespace Player;

/// <summary>
/// Keeps what is logged in "Log/DiagnosisLog.txt" in the player's data, also what the scripts and the engine log. The file of an earlier
/// run becomes "DiagnosisLog.previous.txt". One that was cut off also goes to the crash reports, since a crash outside C# leaves no other.
/// </summary>
internal sealed class SessionLog : IDisposable
{
    private const string LastLine = "The program has ended.";
    private const string LogPrefix = "log ";
    private const int MaxKeptLogs = 10;

    private readonly LogFile file;

    private SessionLog()
    {
        var path = Path.Join(Directory.CreateDirectory(Path.Join(Application.PersistentDataFolder, "Log")).FullName, "DiagnosisLog.txt");
        if (File.Exists(path))
        {
            if (WasCutOff(path))
                KeepForReport(path);
            File.Move(path, Path.ChangeExtension(path, ".previous.txt"), overwrite: true);
        }
        file = new LogFile(path);
        Log.Written += Append;
        Application.Exiting += Write;
        Append($"{Application.ProductName} {Application.Version} on {RuntimeInformation.OSDescription}, {DeviceInfo.GraphicsName}, {DateTimeOffset.Now:yyyy-MM-dd HH:mm:ss zzz}", "", LogKind.Info);
    }

    /// <summary>Null, with a warning, if the folder can't be written: the game can do without.</summary>
    public static SessionLog? Open()
    {
        try
        {
            return new SessionLog();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"This run keeps no log: {e.Message}");
            return null;
        }
    }

    /// <summary>Writes the lines of the last frame. The standstill watch does so from a thread of its own.</summary>
    public void Write()
    {
        lock (file)
        {
            file.Write();
        }
    }

    public void Dispose()
    {
        Log.Written -= Append;
        Application.Exiting -= Write;
        Append(LastLine, "", LogKind.Info);
        Write();
    }

    private static void KeepForReport(string path)
    {
        File.Copy(path, Path.Join(CrashReport.Folder, LogPrefix + CrashReport.NameFor(File.GetLastWriteTime(path))), overwrite: true);
        foreach (var old in Directory.GetFiles(CrashReport.Folder, LogPrefix + "*").OrderDescending(StringComparer.Ordinal).Skip(MaxKeptLogs))
            File.Delete(old);
    }

    private static bool WasCutOff(string path)
    {
        using var log = File.OpenRead(path);
        log.Position = Math.Max(0, log.Length - LastLine.Length - 1);
        using var end = new StreamReader(log);
        return end.ReadToEnd() != LastLine + "\n";
    }

    private void Append(string message, string trace, LogKind kind) =>
        file.AppendLog(new LogItem(Application.ProductName, SeverityOf(kind), DateTime.Now, kind == LogKind.Exception && trace.Length > 0 ? trace : message, null));

    private static LogSeverity SeverityOf(LogKind kind) => kind switch
    {
        LogKind.Info => LogSeverity.Info,
        LogKind.Warning => LogSeverity.Warning,
        _ => LogSeverity.Error,
    };
}
