/*
 * Keeps a command line, runs its text through GameRoot, and lets the arrow keys walk through
 * earlier commands. HistoryList runs from oldest to newest, and history_index is the entry that Up
 * and Down step from. The stored history is loaded on first need by LoadOnce, and ExecuteGm writes
 * it back.
 */
namespace Brennik;

/// <summary>A GM command line for developer tooling, whose history is kept in the preferences.</summary>
[ScriptOpen]
[OutlivesRestart]
public static class DeveloperGm
{
    private const int MaxHistory = 21;
    private const string CountKey = "history_gm_count";
    private const string EntryKey = "history_gm_";

    private static readonly List<string> HistoryList = [];
    private static int history_index;
    private static bool is_reloaded;

    /// <summary>The command line's text.</summary>
    public static string GmContent { get; set; } = "";

    /// <summary>Handles the arrow and return keys of the current GUI event; returns whether it was one of them.</summary>
    public static bool OnKeyUp()
    {
        // Must come before Recall, which would otherwise find an empty list and an unset index.
        LoadOnce();
        switch (Gui.Event.Key)
        {
            case Key.Up:
                Recall(history_index - 1);
                return true;
            case Key.Down:
                Recall(history_index + 1);
                return true;
            case Key.Return:
                ExecuteGm();
                return true;
            default:
                return false;
        }
    }

    public static void ExecuteGm()
    {
        // Running the newest command again adds no second entry. GetLastGm stands first because it
        // also loads the stored history, which must happen before anything is added.
        if (GetLastGm() != GmContent || HistoryList.Count == 0)
        {
            if (HistoryList.Count >= MaxHistory)
                HistoryList.RemoveAt(0);
            HistoryList.Add(GmContent);
        }
        // The line still holds the command just run, so Up moves to the one before it: with 5
        // entries the index is 4, and Up recalls entry 3.
        history_index = HistoryList.Count - 1;
        // Outside a running game the command stays in the list in memory, but is neither stored
        // nor run.
        if (!Application.IsPlaying || GameRoot.Instance == null || GmContent.Length == 0)
            return;

        // Dropping the oldest entry moves all others, so all keys are written.
        Preferences.SetInt(CountKey, HistoryList.Count);
        for (var i = 0; i < HistoryList.Count; i++)
            Preferences.SetString(EntryKey + i, HistoryList[i]);
        // Runs last, so a command that throws is already in the stored history.
        GameRoot.Instance.ExecuteGm(GmContent);
    }

    public static string GetLastGm()
    {
        LoadOnce();
        return HistoryList.Count > 0 ? HistoryList[^1] : "";
    }

    public static void ReloadHistory()
    {
        // Set even if nothing is stored, so an empty history is not read again on each key press.
        is_reloaded = true;
        HistoryList.Clear();
        for (var i = 0; i < Math.Min(Preferences.GetInt(CountKey), MaxHistory); i++)
        {
            if (Preferences.GetString(EntryKey + i) is { Length: > 0 } command)
                HistoryList.Add(command);
        }
        history_index = Math.Max(HistoryList.Count - 1, 0);
    }

    private static void LoadOnce()
    {
        if (!is_reloaded)
            ReloadHistory();
    }

    private static void Recall(int index)
    {
        // Past either end the line and index stay as they are; the history does not wrap round.
        if (index < 0 || index >= HistoryList.Count)
            return;
        history_index = index;
        GmContent = HistoryList[index];
    }
}
