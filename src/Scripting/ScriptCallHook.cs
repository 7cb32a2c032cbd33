namespace Scripting;

/// <summary>
/// A debug hook that is called for every function call and return in scripts. LuaJIT reports no return of a function that isn't written in
/// Lua, or that ends by calling another one.
/// </summary>
/// <param name="isReturn">False when the function begins, true when it returns.</param>
/// <param name="function">The function that begins or returns.</param>
/// <param name="caller">The function that it will return to; null for returns, and for the first function of a coroutine.</param>
public delegate void ScriptCallHook(bool isReturn, HookedFunction function, HookedFunction? caller);
