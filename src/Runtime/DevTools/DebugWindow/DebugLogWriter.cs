using System.Globalization;

namespace Brennik;

/// <summary>Writes the error log "debug_log.txt" and its dated copies. A file that can't be written costs a warning.</summary>
public sealed class DebugLogWriter
{
    private bool isAppend;

    private static string FilePath => Path.Join(Application.PersistentDataFolder, "debug_log.txt");

    /// <summary>The hour is on the 12-hour clock.</summary>
    public static string GetCopyFileName() => $"ErrorLog_{DateTime.Now.ToString("yyyyMMdd_hhmmss", CultureInfo.InvariantCulture)}.txt";

    public static void OpenFile()
    {
        if (File.Exists(FilePath))
            Desktop.Open(FilePath);
    }

    public static void OpenFileFolder() => Desktop.Open(Application.PersistentDataFolder);

    /// <summary>Copies the file into the folder "ErrorLog", without overwriting an earlier copy.</summary>
    public static void CopyFile() => Attempt(static () =>
    {
        if (!File.Exists(FilePath))
            return;
        var folder = Directory.CreateDirectory(Path.Join(Application.PersistentDataFolder, "ErrorLog")).FullName;
        var name = GetCopyFileName();
        var copy = Path.Join(folder, name);
        for (var number = 2; File.Exists(copy); number++)
            copy = Path.Join(folder, $"{Path.GetFileNameWithoutExtension(name)}_{number}.txt");
        File.Copy(FilePath, copy);
    });

    /// <summary>Appends text. The first write of the process moves an earlier log to "debug_log.previous.txt", as it may explain a crash.</summary>
    public void Write(string text) => Attempt(() =>
    {
        if (!isAppend && new FileInfo(FilePath) is { Exists: true, Length: > 0 } earlier)
            earlier.MoveTo(Path.ChangeExtension(FilePath, ".previous.txt"), overwrite: true);
        isAppend = true;
        File.AppendAllText(FilePath, text);
    });

    private static void Attempt(Action write)
    {
        try
        {
            write();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The error log can't be written: {e.Message}");
        }
    }
}
