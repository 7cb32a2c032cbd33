using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>The console log: every part of the program writes here, from any thread.</summary>
[ScriptType("Log")]
public static class Log
{
    private static readonly Lock Gate = new();

    [ThreadStatic] private static int depth;

    /// <summary>Raised for each line that passes the filter, on the thread that wrote it: message, stack trace, kind.</summary>
    public static event Action<string, string, LogKind>? Written;

    public static bool Enabled { get; set; } = true;

    /// <summary>The least severe kind that still passes; exceptions always do.</summary>
    public static LogKind Filter { get; set; } = LogKind.Info;

    /// <summary>Where lines go besides the event; the program sets it at start.</summary>
    public static TextWriter Output { get; set; } = Console.Out;

    [ScriptMember] public static void Info(string message, EngineObject? about = null) => Write(LogKind.Info, message, "", about);

    [ScriptMember] public static void Warning(string message, EngineObject? about = null) => Write(LogKind.Warning, message, "", about);

    [ScriptMember] public static void Error(string message, EngineObject? about = null) => Write(LogKind.Error, message, "", about);

    public static void Exception(Exception exception, EngineObject? about = null) =>
        Write(LogKind.Exception, $"{exception.GetType().Name}: {exception.Message}", exception.ToString(), about);

    /// <summary>Logs a failed check and goes on.</summary>
    public static void Assert(bool condition, string? message = null, [CallerArgumentExpression(nameof(condition))] string check = "")
    {
        if (!condition)
            Write(LogKind.Assert, message ?? $"Assertion failed: {check}", Environment.StackTrace, null);
    }

    private static void Write(LogKind kind, string message, string trace, EngineObject? about)
    {
        // A listener may log itself, but not without end.
        const int deepest = 4;
        if (!Enabled || depth >= deepest || (kind != LogKind.Exception && kind > Filter))
            return;
        depth++;
        try
        {
            var name = about is null ? "" : $" ({about.Name})";
            lock (Gate)
            {
                Output.WriteLine(trace.Length > 0 && kind == LogKind.Exception ? $"[{Label(kind)}]{name} {trace}" : $"[{Label(kind)}]{name} {message}");
            }
            foreach (var listener in Delegate.EnumerateInvocationList(Written))
                Tell(listener, message, trace, kind);
        }
        finally
        {
            depth--;
        }
    }

    // Whoever writes a line isn't to blame for those who read it.
    private static void Tell(Action<string, string, LogKind> listener, string message, string trace, LogKind kind)
    {
        try
        {
            listener(message, trace, kind);
        }
        catch (Exception e)
        {
            lock (Gate)
                Output.WriteLine($"[error] A listener of the log has failed: {e}");
        }
    }

    private static string Label(LogKind kind) => kind switch
    {
        LogKind.Info => "info",
        LogKind.Warning => "warning",
        _ => "error",
    };
}
