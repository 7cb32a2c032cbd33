namespace Brennik;

/// <summary>A place where log lines go. Lines may come from any thread.</summary>
public interface ILogAppender
{
    void AppendLog(LogItem item);
}
