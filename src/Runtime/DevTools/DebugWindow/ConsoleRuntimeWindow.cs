using System.Globalization;
using System.Text;

namespace Brennik;

/// <summary>The log console: it keeps the newest main-thread messages of each severity, and saves the errors to a file.</summary>
public sealed partial class ConsoleRuntimeWindow : IDebugWindow
{
    private const int MaxLine = 99;
    private const string DateTimeFormat = "[HH:mm:ss.fff] ";
    private const string InfoFilterKey = "runtime_debug_log_filter";
    private const string WarningFilterKey = "runtime_debug_warning_filter";
    private const string ErrorFilterKey = "runtime_debug_error_filter";

    /// <summary>Errors are written at once so that a crash loses none; only a flood beyond this waits for the next frame.</summary>
    private const int MaxWritesPerFrame = 16;

    private readonly LinkedList<DebugLogItem> logs = new();
    private readonly int[] counts = new int[(int)LogKind.Exception + 1];
    private readonly StringBuilder unsaved = new();
    private readonly DebugLogWriter writer = new();
    private Action? logErrorCallBack;
    private int errorsSinceCopy;
    private int writesInFrame;

    public int InfoCount => GetCount(LogKind.Info);

    public int WarningCount => GetCount(LogKind.Warning);

    public int ErrorCount => GetCount(LogKind.Error);

    /// <summary>The kept entries, oldest first.</summary>
    public IEnumerable<DebugLogItem> Logs => logs;

    public int GetCount(LogKind logType) => counts[(int)logType];

    public void SetErrorListener(Action? callback) => logErrorCallBack = callback;

    public void Init()
    {
        Write();
        Log.Written -= OnLogMessageReceived;
        Log.Written += OnLogMessageReceived;
        infoFilter = PlayerPrefHelper.GetBool(InfoFilterKey, true);
        warningFilter = PlayerPrefHelper.GetBool(WarningFilterKey, true);
        errorFilter = PlayerPrefHelper.GetBool(ErrorFilterKey, true);
    }

    public void Destroy()
    {
        Log.Written -= OnLogMessageReceived;
        logErrorCallBack = null;
        if (errorsSinceCopy == 0)
            return;
        errorsSinceCopy = 0;
        Log.Info("create error log file success ");
        Write();
        DebugLogWriter.CopyFile();
    }

    /// <summary>Stores the filters; the preferences ignore values that haven't changed.</summary>
    public void Update()
    {
        PlayerPrefHelper.SetBool(InfoFilterKey, infoFilter);
        PlayerPrefHelper.SetBool(WarningFilterKey, warningFilter);
        PlayerPrefHelper.SetBool(ErrorFilterKey, errorFilter);
    }

    /// <summary>Writes the errors that a flood has left unsaved; called in every frame.</summary>
    public void Flush()
    {
        writesInFrame = 0;
        if (unsaved.Length > 0)
            Write();
    }

    public void Write()
    {
        var text = unsaved.ToString();
        unsaved.Clear();
        writer.Write(text);
    }

    /// <summary>Empties the list; the file stays.</summary>
    public void Clear()
    {
        logs.Clear();
        Array.Clear(counts);
    }

    public void OnLogMessageReceived(string message, string stackTrace, LogKind logType)
    {
        if (!MainThread.IsCurrent)
            return;
        var item = new DebugLogItem(logType, message, stackTrace);
        logs.AddLast(item);
        if (++counts[(int)item.LogType] > MaxLine)
            RemoveOldest(item.LogType);
        if (item.LogType != LogKind.Error)
            return;
        unsaved.Append(TimeOf(item)).Append(message).Append('\n').Append(stackTrace).Append("\n\n\n");
        errorsSinceCopy++;
        if (writesInFrame++ < MaxWritesPerFrame)
            Write();
        logErrorCallBack.Raise();
    }

    private static string TimeOf(DebugLogItem item) => item.LogTime.ToString(DateTimeFormat, CultureInfo.InvariantCulture);

    private void RemoveOldest(LogKind severity)
    {
        var node = logs.First!;
        while (node.Value.LogType != severity)
            node = node.Next!;
        logs.Remove(node);
        counts[(int)severity]--;
    }
}
