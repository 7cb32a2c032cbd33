namespace Scripting;

/// <summary>Hears of every call that scripts make.</summary>
/// <param name="isReturn">False when the function begins, true when it returns.</param>
/// <param name="source">The name of its script.</param>
/// <param name="line">The line in which it is defined; -1 for functions that aren't written in Lua.</param>
/// <param name="name">What the caller calls it, as far as that is known.</param>
public delegate void ScriptCallHook(bool isReturn, string source, int line, string? name);
