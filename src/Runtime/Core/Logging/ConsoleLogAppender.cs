using System.Globalization;

namespace Brennik;

/// <summary>Writes log lines to the engine's console log, with the module and the time in front.</summary>
public sealed class ConsoleLogAppender : ILogAppender
{
    public void AppendLog(LogItem item) => LogDestination.WriteToConsole(item.Severity,
        string.Format(CultureInfo.InvariantCulture, "[{0}][{1}]: {2}", item.ModuleName, item.RecordTime, item.Message));
}
