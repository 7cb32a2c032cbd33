using System.Text.Json;

namespace Player.Device;

/// <summary>Remembers notifications from run to run. One that came due while the game was closed is shown at its next start.</summary>
[JavaName("com.brennik.android.LocalNotification")]
internal static class LocalNotification
{
    private static readonly List<Notification> Scheduled = [];

    private static string FilePath => DeviceSettings.FullPath("notifications.json");

    public static void SetNotification(int id, long triggerAtMillis, string title, string message, string text) =>
        SetRepeatingNotification(id, triggerAtMillis, 0L, title, message, text);

    public static void SetRepeatingNotification(int id, long triggerAtMillis, long repeatInterval, string title, string message, string text)
    {
        Scheduled.RemoveAll(scheduled => scheduled.Id == id);
        Scheduled.Add(new Notification(id, triggerAtMillis, repeatInterval, title, message));
        Save();
    }

    public static void CancelNotification(int id)
    {
        Scheduled.RemoveAll(scheduled => scheduled.Id == id);
        Save();
    }

    public static void CancelAllNotifications(int maxID)
    {
        Scheduled.RemoveAll(scheduled => scheduled.Id <= maxID);
        Save();
    }

    internal static void Load()
    {
        Scheduled.Clear();
        try
        {
            if (File.Exists(FilePath))
                Scheduled.AddRange(JsonSerializer.Deserialize<Notification[]>(File.ReadAllText(FilePath)) ?? []);
        }
        catch (Exception e) when (e is IOException or JsonException or UnauthorizedAccessException)
        {
            Log.Warning($"[Device]The notifications in {FilePath} can't be read: {e.Message}");
        }
    }

    /// <summary>Takes one notification whose time has come.</summary>
    internal static Notification? TakeDue(long now)
    {
        for (var i = 0; i < Scheduled.Count; i++)
        {
            var due = Scheduled[i];
            // It was last shown while the clock was far ahead. Only its first time may be as far away as the game wants.
            if (due.HasCome && due.Due - now > due.Interval)
                Scheduled[i] = due = due.After(now)!;
            if (due.Due > now)
                continue;
            Scheduled.RemoveAt(i);
            if (due.After(now) is { } next)
                Scheduled.Add(next);
            Save();
            return due;
        }
        return null;
    }

    private static void Save()
    {
        try
        {
            AtomicFile.Write(FilePath, JsonSerializer.SerializeToUtf8Bytes(Scheduled));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[Device]The notifications can't be saved: {e.Message}");
        }
    }
}
