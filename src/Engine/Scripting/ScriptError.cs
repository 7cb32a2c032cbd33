namespace Engine;

/// <summary>An error in a script. Its message ends with the script's own stack trace, so logs leave out the C# frames.</summary>
public abstract class ScriptError(string message, Exception? cause) : Exception(message, cause)
{
    /// <summary>Comes before the stack trace in the message.</summary>
    public const string TracebackHeader = "\nstack traceback:\n";

    /// <summary>True if it only says that the script is gone, which nobody needs to read in a log.</summary>
    public virtual bool IsObsolete => false;

    public override string ToString() => Message;
}
