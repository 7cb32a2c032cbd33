namespace Brennik;

/// <summary>A sink for log lines. Lines may come from any thread.</summary>
public interface ILogAppender
{
    void AppendLog(LogItem item);
}
