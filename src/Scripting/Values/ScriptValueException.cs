namespace Scripting;

/// <summary>A value from a script isn't of the expected type.</summary>
public sealed class ScriptValueException(int index, string message) : ScriptException(message)
{
    internal int Index { get; } = index;
}
