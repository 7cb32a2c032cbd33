namespace Brennik;

/// <summary>Collects the newest main-thread log messages for the diagnostics bench, and filters them by text and severity.</summary>
[Saved]
public sealed partial class DiagnosticsLog : IDiagnosticsTab, IDisposable
{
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

    public string TabName => "Log";

    /// <summary>Whether an error or an exception has arrived.</summary>
    public bool HasError { get; set; }

    public IReadOnlyList<Log> Shown => filteredList ?? logsList;

    public void Initialize() => Engine.Log.Written += OnLogMessageReceived;

    public void Dispose() => Engine.Log.Written -= OnLogMessageReceived;

    public void AddLog(Log entry)
    {
        if (logsList.Count > memoryLimit + 1)
            logsList.RemoveRange(0, logsList.Count - Math.Max(memoryLimit - 1, 0));
        logsList.Add(entry);
        HasError |= entry.IsError;
    }

    public void UpdateFilter() => filteredList = filter.Length == 0 && showInfo && showWarning && showError ? null : logsList.FindAll(Matches);

    private bool Matches(Log entry) => entry.Message.Contains(filter, StringComparison.OrdinalIgnoreCase)
        && (entry.IsError ? showError : entry.Type == LogKind.Warning ? showWarning : showInfo);

    private void OnLogMessageReceived(string message, string stackTrace, LogKind type)
    {
        if (MainThread.IsCurrent)
            AddLog(new Log(type, message, stackTrace, DateTime.Now));
    }

    /// <summary>One message with its local time of arrival.</summary>
    public sealed record Log(LogKind Type, string Message, string StackTrace, DateTime Time)
    {
        public bool IsError => Type is LogKind.Error or LogKind.Exception;

        internal string Caption => field ??= $"{Time:G} | {Message}";
    }
}
