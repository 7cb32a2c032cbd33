namespace Brennik;

/// <summary>One entry of the log console.</summary>
public sealed class DebugLogItem(LogKind logType, string logMessage, string stackTrack)
{
    public DateTime LogTime { get; } = DateTime.Now;

    /// <summary>Error, warning or info; assertions and exceptions count as errors.</summary>
    public LogKind LogType { get; } = logType is LogKind.Assert or LogKind.Exception ? LogKind.Error : logType;

    public string LogMessage { get; } = logMessage;

    public string StackTrack { get; } = stackTrack;

    public string FirstRowMessage => LogMessage.IndexOf('\n') is >= 0 and var end ? LogMessage[..end] : LogMessage;

    /// <summary>Its rich text in the list, made when it is first shown.</summary>
    internal string? Caption { get; set; }
}
