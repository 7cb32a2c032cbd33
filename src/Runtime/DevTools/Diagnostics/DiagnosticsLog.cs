/*
 * Gathers log messages into a list and shows them, newest last, in a workbench tab. Between
 * Initialize and Dispose, Engine.Log.Written feeds OnLogMessageReceived, which passes main-thread
 * messages to AddLog. DrawTab reads the entries through Shown, which is either the live list or
 * the snapshot that UpdateFilter took. AddLog also raises HasError, which DiagnosticsSystem uses
 * for the red tips and resets while the window is open with error tips on.
 */
using System.Numerics;

namespace Brennik;

/// <summary>Collects the newest main-thread log messages for the diagnostics bench, and filters them by text and severity.</summary>
[Saved]
public sealed class DiagnosticsLog : IDiagnosticsTab, IDisposable
{
    private static readonly Color ErrorColor = new(1f, 0f, 0f);
    private static readonly Color WarningColor = new(1f, 235f / 255f, 4f / 255f);
    private static readonly Color InfoIconColor = new(0f, 1f, 1f);

    [Saved] internal bool showInfo = true;
    [Saved] internal bool showWarning = true;
    [Saved] internal bool showError = true;
    [Saved] internal string filter = "";

    /// <summary>How many entries are kept.</summary>
    [Saved] internal int memoryLimit = 2000;

    /// <summary>How many of the newest entries are drawn.</summary>
    [Saved] internal int showLimit = 200;

    private readonly List<Log> logsList = [];

    /// <summary>A snapshot of the entries that matched when the filter last changed; null without a filter.</summary>
    private List<Log>? filteredList;

    /// <summary>
    /// The workbench draws the tab inside a scroll view of its own, so this position belongs to the
    /// inner view around the rows.
    /// </summary>
    private Vector2 scrollPosition;

    public string TabName => "Log";

    /// <summary>Whether an error or an exception has arrived.</summary>
    public bool HasError { get; set; }

    /// <summary>
    /// While a filter is on, new messages enter logsList but not this list, until a filter setting
    /// changes again.
    /// </summary>
    public IReadOnlyList<Log> Shown => filteredList ?? logsList;

    /// <summary>A white disc, which is tinted by severity.</summary>
    [OutlivesRestart] private static Texture2D Icon => field != null ? field : field = TextureMaker.Dot(64, Color.White, Color.White with { A = 0f });

    /// <summary>
    /// Call it once for each Dispose: a second subscription would record each message twice.
    /// </summary>
    public void Initialize() => Engine.Log.Written += OnLogMessageReceived;

    /// <summary>
    /// Removing a handler that was never added does nothing, so a bench that OnCreate turned away
    /// before Initialize can still call this.
    /// </summary>
    public void Dispose() => Engine.Log.Written -= OnLogMessageReceived;

    public void AddLog(Log entry)
    {
        // Trimming takes the oldest entries from the front. Math.Max stops a limit of zero or less
        // from asking RemoveRange for more entries than the list has, which would throw.
        if (logsList.Count > memoryLimit + 1)
            logsList.RemoveRange(0, logsList.Count - Math.Max(memoryLimit - 1, 0));
        logsList.Add(entry);
        // The flag is only ever raised here; a later harmless message does not lower it.
        HasError |= entry.IsError;
    }

    /// <summary>
    /// Null makes Shown fall back to the live list, so the unfiltered view follows new messages
    /// without a copy. Otherwise FindAll builds a new list, which later trimming of logsList leaves
    /// as it is.
    /// </summary>
    public void UpdateFilter() => filteredList = filter.Length == 0 && showInfo && showWarning && showError ? null : logsList.FindAll(Matches);

    public void DrawTab()
    {
        DrawToolbar();
        GuiLayout.Label(filteredList is null ? $"Total {logsList.Count} logs" : $"Find {filteredList.Count} matching logs", new GuiOptions(Height: 20f));
        GuiLayout.Space(5f);
        scrollPosition = GuiLayout.BeginScrollView(scrollPosition, Gui.Skin.TextArea);
        // The stripe follows the index in the list and not the place on screen, so appended
        // entries do not make existing rows swap shades.
        for (var i = Math.Max(0, Shown.Count - showLimit); i < Shown.Count; i++)
            DrawEntry(Shown[i], i % 2 == 0 ? DiagnosticsSkin.LogItemEvenLine : DiagnosticsSkin.LogItemOddLine);
        GuiLayout.FlexibleSpace();
        GuiLayout.EndScrollView();
        GuiLayout.Space(10f);
    }

    private static void DrawEntry(Log entry, GuiStyle rowStyle)
    {
        var color = entry.IsError ? ErrorColor : entry.Type == LogKind.Warning ? WarningColor : Color.White;
        GuiLayout.BeginHorizontal(rowStyle);
        Gui.Color = color == Color.White ? InfoIconColor : color;
        GuiLayout.Image(Icon, DiagnosticsSkin.LogIcon);
        Gui.Color = color;
        GuiLayout.Label(entry.Caption);
        if (entry.StackTrace.Length > 0)
            GuiLayout.Label(entry.StackTrace);
        Gui.Color = Color.White;
        GuiLayout.EndHorizontal();
    }

    private static bool SeverityToggle(bool value, string caption, Color tint)
    {
        Gui.Color = tint;
        value = GuiLayout.Toggle(value, caption, DiagnosticsSkin.BenchToggle, new GuiOptions(Width: 80f));
        Gui.Color = Color.White;
        return value;
    }

    /// <summary>
    /// The text is sought in the message only, not in the stack trace, and case is ignored. Kinds
    /// other than error, exception and warning come under showInfo, the "Debug" toggle.
    /// </summary>
    private bool Matches(Log entry) => entry.Message.Contains(filter, StringComparison.OrdinalIgnoreCase)
        && (entry.IsError ? showError : entry.Type == LogKind.Warning ? showWarning : showInfo);

    private void OnLogMessageReceived(string message, string stackTrace, LogKind type)
    {
        // The lists have no lock and are read while drawing, so messages from other threads are
        // dropped here.
        if (MainThread.IsCurrent)
            AddLog(new Log(type, message, stackTrace, DateTime.Now));
    }

    private void DrawToolbar()
    {
        // The old settings are kept for comparison by value, so that the whole list is searched
        // only after a change and not on each draw.
        var before = (filter, showError, showWarning, showInfo);
        GuiLayout.BeginHorizontal();
        if (GuiLayout.Button("Clear", DiagnosticsSkin.BenchButton, new GuiOptions(Width: 60f)))
        {
            logsList.Clear();
            filteredList?.Clear();
        }
        filter = GuiLayout.TextField(filter, new GuiOptions(Height: 20f));
        showError = SeverityToggle(showError, "Error", new Color(0.75f, 0.5f, 0.5f));
        showWarning = SeverityToggle(showWarning, "Warning", new Color(0.95f, 0.95f, 0.3f));
        showInfo = SeverityToggle(showInfo, "Debug", new Color(0.5f, 0.75f, 0.5f));
        GuiLayout.EndHorizontal();
        if (before != (filter, showError, showWarning, showInfo))
            UpdateFilter();
    }

    /// <summary>One message with its local time of arrival.</summary>
    public sealed record Log(LogKind Type, string Message, string StackTrace, DateTime Time)
    {
        public bool IsError => Type is LogKind.Error or LogKind.Exception;

        /// <summary>
        /// Formatted on first use and then kept, because rows are redrawn continually while their
        /// text stays the same.
        /// </summary>
        internal string Caption => field ??= $"{Time:G} | {Message}";
    }
}
