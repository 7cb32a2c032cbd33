namespace Brennik;

/// <summary>Messages that the device shows at a set time, also while the game doesn't run.</summary>
[ScriptType]
public static class LocalNotification
{
    /// <summary>How often a notification comes again; the numbers are fixed.</summary>
    [ScriptType("LocalNotification.CalendarUnit")]
    public enum CalendarUnit
    {
        Era = 0, Year = 1, Month = 2, Day = 3, Hour = 4, Minute = 5, Second = 6, Week = 7,

        /// <summary>A quarter of an hour.</summary>
        Quarter = 8,
    }

    private static JavaClass Java => field ??= new JavaClass("com.brennik.android.LocalNotification");

    /// <param name="id">Chosen by the game, to cancel it.</param>
    /// <param name="triggerAtMillis">Milliseconds since 1970.</param>
    /// <param name="title">The first line.</param>
    /// <param name="message">The text below.</param>
    [ScriptMember]
    public static void SendNotification(int id, long triggerAtMillis, string title, string message) =>
        Java.Call("SetNotification", id, triggerAtMillis, title, message, message);

    /// <inheritdoc cref="SendNotification"/>
    [ScriptMember]
    public static void SendRepeatingNotification(int id, long triggerAtMillis, CalendarUnit repeatInterval, string title, string message) =>
        Java.Call("SetRepeatingNotification", id, triggerAtMillis, Milliseconds(repeatInterval), title, message, message);

    [ScriptMember] public static void CancelNotification(int id) => Java.Call("CancelNotification", id);

    /// <summary>Cancels all up to an id.</summary>
    [ScriptMember] public static void CancelAllNotifications(int maxID) => Java.Call("CancelAllNotifications", maxID);

    private static long Milliseconds(CalendarUnit unit) => (long)(unit switch
    {
        CalendarUnit.Era => TimeSpan.FromDays(36_500),
        CalendarUnit.Year => TimeSpan.FromDays(365),
        CalendarUnit.Month => TimeSpan.FromDays(30),
        CalendarUnit.Day => TimeSpan.FromDays(1),
        CalendarUnit.Hour => TimeSpan.FromHours(1),
        CalendarUnit.Minute => TimeSpan.FromMinutes(1),
        CalendarUnit.Second => TimeSpan.FromSeconds(1),
        CalendarUnit.Week => TimeSpan.FromDays(7),
        CalendarUnit.Quarter => TimeSpan.FromMinutes(15),
        _ => TimeSpan.Zero,
    }).TotalMilliseconds;
}
