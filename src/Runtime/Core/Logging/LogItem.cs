namespace Brennik;

/// <summary>One log line on its way to the appenders.</summary>
/// <param name="ModuleName">The logger that wrote it.</param>
/// <param name="Severity">The log level.</param>
/// <param name="RecordTime">The local time at which it was written.</param>
/// <param name="Message">The formatted message.</param>
/// <param name="Context">The object that it is about.</param>
public readonly record struct LogItem(string ModuleName, LogSeverity Severity, DateTime RecordTime, string Message, EngineObject? Context);
