using System.Collections.Immutable;

namespace Brennik;

/// <summary>Hands each log line to all appenders, or to the engine's console while there are none.</summary>
public sealed class LogDestination
{
    // The list is copy-on-write, so that other threads may log while the list changes.
    private ImmutableArray<ILogAppender> appenders = [];

    public void Log(LogItem item)
    {
        var current = appenders;
        foreach (var appender in current)
            appender.AppendLog(item);
        if (current.IsEmpty)
            WriteToConsole(item.Severity, item.Message, item.Context);
    }

    public void AddAppender(ILogAppender appender) => ImmutableInterlocked.Update(ref appenders, static (list, added) => list.Add(added), appender);

    /// <returns>Whether the appender was there.</returns>
    public bool RemoveAppender(ILogAppender appender) => ImmutableInterlocked.Update(ref appenders, static (list, removed) => list.Remove(removed), appender);

    public void ClearAppenders() => ImmutableInterlocked.Update(ref appenders, static _ => []);

    internal static void WriteToConsole(LogSeverity severity, string message, EngineObject? context = null)
    {
        switch (severity)
        {
            case LogSeverity.Debug or LogSeverity.Info:
                Engine.Log.Info(message, context);
                break;
            case LogSeverity.Warning:
                Engine.Log.Warning(message, context);
                break;
            default:
                Engine.Log.Error(message, context);
                break;
        }
    }
}
