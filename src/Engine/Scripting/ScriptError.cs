namespace Engine;

/// <summary>An error in a script. Its message ends with the script's own stack trace, so logs leave out the C# frames.</summary>
public abstract class ScriptError(string message, Exception? cause) : Exception(message, cause)
{
    /// <summary>Comes before the stack trace in the message.</summary>
    public const string TracebackHeader = "\nstack traceback:\n";

    public override string ToString() => Message;
}
