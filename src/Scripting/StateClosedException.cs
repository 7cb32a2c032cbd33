namespace Scripting;

/// <summary>Something was asked of a script whose state is closed: nobody is there to hear it.</summary>
public sealed class StateClosedException() : ScriptException("state closed");
