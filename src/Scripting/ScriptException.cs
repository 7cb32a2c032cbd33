using Engine;

namespace Scripting;

/// <summary>An error in a script, or in its use: the message ends with the script's traceback.</summary>
public class ScriptException(string message, Exception? cause = null) : ScriptError(message, cause);
