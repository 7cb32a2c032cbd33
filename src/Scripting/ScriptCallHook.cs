namespace Scripting;

/// <summary>
/// A debug hook that is called for every function call and return in scripts. LuaJIT reports no return of a function that isn't written in
/// Lua, that ends by calling another one, or that ends with an error.
/// </summary>
/// <param name="isReturn">False when the function begins, true when it returns.</param>
/// <param name="function">The function that begins or returns.</param>
public delegate void ScriptCallHook(bool isReturn, HookedFunction function);
