using System.Globalization;

namespace Brennik;

/// <summary>Writes the log lines of one module. The longer forms take a composite format and the object that the line is about.</summary>
public sealed class Logger
{
    private readonly LogDestination destination;
    private readonly string moduleName;

    internal Logger(LogDestination destination, string moduleName)
    {
        this.destination = destination;
        this.moduleName = moduleName;
    }

    public void Log(LogSeverity severity, string message) => Write(severity, null, message);

    public void Log(LogSeverity severity, EngineObject? context, string message) => Write(severity, context, message);

    public void Log(LogSeverity severity, string format, params object?[] args) => Write(severity, null, Format(format, args));

    public void Log(LogSeverity severity, EngineObject? context, string format, params object?[] args) => Write(severity, context, Format(format, args));

    public void LogDebug(string message) => Write(LogSeverity.Debug, null, message);

    public void LogDebug(EngineObject? context, string message) => Write(LogSeverity.Debug, context, message);

    public void LogDebug(string format, params object?[] args) => Write(LogSeverity.Debug, null, Format(format, args));

    public void LogDebug(EngineObject? context, string format, params object?[] args) => Write(LogSeverity.Debug, context, Format(format, args));

    public void LogInfo(string message) => Write(LogSeverity.Info, null, message);

    public void LogInfo(EngineObject? context, string message) => Write(LogSeverity.Info, context, message);

    public void LogInfo(string format, params object?[] args) => Write(LogSeverity.Info, null, Format(format, args));

    public void LogInfo(EngineObject? context, string format, params object?[] args) => Write(LogSeverity.Info, context, Format(format, args));

    public void LogWarning(string message) => Write(LogSeverity.Warning, null, message);

    public void LogWarning(EngineObject? context, string message) => Write(LogSeverity.Warning, context, message);

    public void LogWarning(string format, params object?[] args) => Write(LogSeverity.Warning, null, Format(format, args));

    public void LogWarning(EngineObject? context, string format, params object?[] args) => Write(LogSeverity.Warning, context, Format(format, args));

    public void LogError(string message) => Write(LogSeverity.Error, null, message);

    public void LogError(EngineObject? context, string message) => Write(LogSeverity.Error, context, message);

    public void LogError(string format, params object?[] args) => Write(LogSeverity.Error, null, Format(format, args));

    public void LogError(EngineObject? context, string format, params object?[] args) => Write(LogSeverity.Error, context, Format(format, args));

    /// <summary>Logs the exception with its stack trace.</summary>
    public void LogError(Exception exception) => Write(LogSeverity.Error, null, exception.ToString());

    public void LogError(EngineObject? context, Exception exception) => Write(LogSeverity.Error, context, exception.ToString());

    private static string Format(string format, object?[] args) => string.Format(CultureInfo.InvariantCulture, format, args);

    private void Write(LogSeverity severity, EngineObject? context, string message) =>
        destination.Log(new LogItem(moduleName, severity, DateTime.Now, message, context));
}
