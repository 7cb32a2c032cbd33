namespace Scripting;

/// <summary>What a debug hook knows of a function that runs.</summary>
/// <param name="Source">The name of its script.</param>
/// <param name="Line">The line in which it is defined; -1 for functions that aren't written in Lua.</param>
/// <param name="Name">Its name at the call site, if known.</param>
/// <param name="Coroutine">Tells coroutines apart.</param>
/// <param name="Frame">Where it is on the coroutine's stack: further up than the function that it returns to.</param>
/// <param name="CallerFrame">Where that function is; 0 for the first of a coroutine.</param>
public readonly record struct HookedFunction(string Source, int Line, string? Name, nint Coroutine, int Frame, int CallerFrame);
