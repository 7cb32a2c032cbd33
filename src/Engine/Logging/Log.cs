using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>The console log: every part of the program writes here, from any thread.</summary>
[ScriptType("Log")]
public static class Log
{
    private static readonly Lock OutputLock = new();

    [ThreadStatic] private static int depth;

    /// <summary>Raised for each line that passes the filter, on the thread that wrote it: message, stack trace, kind.</summary>
    public static event Action<string, string, LogKind>? Written;

    public static bool Enabled { get; set; } = true;

    /// <summary>The lowest severity that is still logged; exceptions always are.</summary>
    public static LogKind Filter { get; set; } = LogKind.Info;

    /// <summary>The writer that receives every line in addition to the event; set at start-up.</summary>
    public static TextWriter Output { get; set; } = Console.Out;

    [ScriptMember] public static void Info([AllowNull] string message, EngineObject? context = null) => Write(LogKind.Info, message, "", context);

    [ScriptMember] public static void Warning([AllowNull] string message, EngineObject? context = null) => Write(LogKind.Warning, message, "", context);

    [ScriptMember] public static void Error([AllowNull] string message, EngineObject? context = null) => Write(LogKind.Error, message, "", context);

    /// <summary>
    /// Logs an exception, unless it only says that the scripts have ended. An error that a script raises in every frame is logged
    /// once, and its count when it has stopped.
    /// </summary>
    public static void Exception(Exception exception, EngineObject? context = null)
    {
        if (exception is IListenerEnded)
            return;
        if (exception is not ScriptError)
            Write(LogKind.Exception, $"{exception.GetType().Name}: {exception.Message}", exception.ToString(), context);
        else if (!RecurringErrors.Recurs(exception.Message))
            Write(LogKind.Exception, exception.Message, "", context);
    }

    /// <summary>Logs a failed assertion and continues.</summary>
    public static void Assert(bool condition, string? message = null, [CallerArgumentExpression(nameof(condition))] string check = "")
    {
        if (!condition)
            Write(LogKind.Assert, message ?? $"Assertion failed: {check}", Environment.StackTrace, null);
    }

    /// <summary>Logs a warning that belongs to an error, so it appears where errors do.</summary>
    internal static void Always(string message) => Write(LogKind.Warning, message, "", null, isFiltered: false);

    private static void Write(LogKind kind, string? message, string trace, EngineObject? context, bool isFiltered = true)
    {
        // A listener may log too, so the recursion is limited.
        const int maxDepth = 4;
        if (!Enabled || depth >= maxDepth || (isFiltered && kind != LogKind.Exception && kind > Filter))
            return;
        message ??= "null";
        depth++;
        try
        {
            var name = ReferenceEquals(context, null) ? "" : $" ({context.Name})";
            Print($"[{Label(kind)}]{name} {(trace.Length > 0 && kind == LogKind.Exception ? trace : message)}");
            foreach (var listener in Delegate.EnumerateInvocationList(Written))
            {
                try
                {
                    listener(message, trace, kind);
                }
                catch (Exception e)
                {
                    // It must not reach the code that logged.
                    Print($"[error] A log listener threw an exception: {e}");
                }
            }
        }
        finally
        {
            depth--;
        }
    }

    // A desktop may keep the output in a file, whose disk can be full.
    private static void Print(string line)
    {
        try
        {
            lock (OutputLock)
                Output.WriteLine(line);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
        }
    }

    private static string Label(LogKind kind) => kind switch
    {
        LogKind.Info => "info",
        LogKind.Warning => "warning",
        _ => "error",
    };
}
