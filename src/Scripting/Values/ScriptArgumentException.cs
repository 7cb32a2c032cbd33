namespace Scripting;

/// <summary>A script called a function with arguments that it doesn't take.</summary>
public sealed class ScriptArgumentException(string message) : ScriptException(message);
