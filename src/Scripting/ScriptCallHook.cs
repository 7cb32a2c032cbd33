namespace Scripting;

/// <summary>A debug hook that is called for every function call and return in scripts.</summary>
/// <param name="isReturn">False when the function begins, true when it returns.</param>
/// <param name="source">The name of its script.</param>
/// <param name="line">The line in which it is defined; -1 for functions that aren't written in Lua.</param>
/// <param name="name">The function's name at the call site, if known.</param>
public delegate void ScriptCallHook(bool isReturn, string source, int line, string? name);
