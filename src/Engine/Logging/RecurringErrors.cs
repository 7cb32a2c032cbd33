namespace Engine;

/// <summary>Recognises errors that recur in every frame, which would bury the first and most telling one in the log.</summary>
internal static class RecurringErrors
{
    private sealed class Streak
    {
        public long FirstFrame;
        public long LastFrame;
        public int Count;
        public int Hidden;
        public string Text = "";
    }

    /// <summary>How many frames may lie between two errors of a row, for what runs in every other frame or ten times a second.</summary>
    private const int MaxGap = 10;

    /// <summary>How often an error is logged in its first frame, since many objects may have it.</summary>
    private const int MaxInFirstFrame = 10;

    private static readonly Dictionary<string, Streak> Streaks = [];

    /// <summary>Whether the same error has come shortly before. Errors are the same if their stack traces are.</summary>
    public static bool Recurs(string message)
    {
        var trace = message.IndexOf(ScriptError.TracebackHeader, StringComparison.Ordinal);
        var cause = trace < 0 ? message : message[trace..];
        lock (Streaks)
        {
            if (!Streaks.TryGetValue(cause, out var streak))
                Streaks[cause] = streak = new Streak { FirstFrame = Time.FrameCount, Text = trace < 0 ? message : message[..trace] };
            streak.LastFrame = Time.FrameCount;
            if (++streak.Count <= MaxInFirstFrame && streak.FirstFrame == Time.FrameCount)
                return false;
            streak.Hidden++;
            return true;
        }
    }

    /// <summary>Logs how often the errors came that have stopped.</summary>
    public static void EndFrame() => Report(static streak => streak.LastFrame < Time.FrameCount - MaxGap);

    /// <summary>Logs how often all errors came, and forgets them.</summary>
    public static void Clear() => Report(static _ => true);

    private static void Report(Func<Streak, bool> isOver)
    {
        if (Streaks.Count == 0)
            return;
        List<Streak> over = [];
        lock (Streaks)
        {
            foreach (var (cause, streak) in Streaks)
            {
                if (isOver(streak) && Streaks.Remove(cause) && streak.Hidden > 0)
                    over.Add(streak);
            }
        }
        foreach (var streak in over)
            Log.Always($"This error came {streak.Count} times in a row: {streak.Text}");
    }
}
