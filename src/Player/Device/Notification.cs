namespace Player.Device;

/// <summary>A message that is to be shown at a set time.</summary>
/// <param name="Id">Chosen by the game.</param>
/// <param name="Due">Milliseconds since 1970.</param>
/// <param name="Interval">Milliseconds after which it comes again; 0 is once.</param>
/// <param name="Title">The first line.</param>
/// <param name="Message">The text below.</param>
/// <param name="HasCome">Whether it has been shown before.</param>
internal sealed record Notification(int Id, long Due, long Interval, string Title, string Message, bool HasCome = false)
{
    /// <summary>The next time after now; null if it doesn't come again.</summary>
    public Notification? After(long now)
    {
        if (Interval <= 0)
            return null;
        var past = (now - Due) % Interval;
        return this with { Due = now - past + (past < 0 ? 0 : Interval), HasCome = true };
    }
}
