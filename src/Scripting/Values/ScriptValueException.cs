namespace Scripting;

/// <summary>A value from a script isn't of the kind that is needed.</summary>
public sealed class ScriptValueException(int place, string message) : ScriptException(message)
{
    internal int Place { get; } = place;
}
