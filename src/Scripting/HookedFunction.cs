namespace Scripting;

/// <summary>What a debug hook knows of a function.</summary>
/// <param name="Source">The name of its script.</param>
/// <param name="Line">The line in which it is defined; -1 for functions that aren't written in Lua.</param>
/// <param name="Name">Its name at the call site, if known.</param>
public readonly record struct HookedFunction(string Source, int Line, string? Name);
