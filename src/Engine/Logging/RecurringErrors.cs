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
        public string LastText = "";

        /// <summary>What has been logged. An error of one line often names what it was about, such as a missing item.</summary>
        public readonly HashSet<string> Texts = [];
    }

    /// <summary>How many frames may lie between two errors of a row, for what runs in every other frame or ten times a second.</summary>
    private const int MaxGap = 10;

    /// <summary>How often an error is logged in its first frame, since many objects may have it, and how many texts of it are logged at all.</summary>
    private const int MaxLogged = 10;

    private static readonly Dictionary<string, Streak> Streaks = [];

    /// <summary>Whether the same error has come shortly before. Errors are the same if their stack traces and texts are.</summary>
    public static bool Recurs(string message)
    {
        var trace = message.IndexOf(ScriptError.TracebackHeader, StringComparison.Ordinal);
        var (text, cause) = trace < 0 ? (message, message) : (message[..trace], message[trace..]);
        lock (Streaks)
        {
            if (!Streaks.TryGetValue(cause, out var streak))
                Streaks[cause] = streak = new Streak { FirstFrame = Time.FrameCount };
            (streak.LastFrame, streak.LastText) = (Time.FrameCount, text);
            var isNew = streak.Texts.Count < MaxLogged && streak.Texts.Add(text);
            if ((++streak.Count <= MaxLogged && streak.FirstFrame == Time.FrameCount) || isNew)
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
            Log.Always($"{(streak.Texts.Count == 1 ? "This error" : "Such an error")} came {streak.Count} times in a row: {streak.LastText}");
    }
}
