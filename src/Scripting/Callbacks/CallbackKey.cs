namespace Scripting;

/// <summary>The identity of a callback: the function, its self and the delegate type.</summary>
/// <param name="Function">The function's address.</param>
/// <param name="SelfType">Nil if there is no self.</param>
/// <param name="Self">The address of the self, or the bits of a number or boolean.</param>
/// <param name="Type">The delegate type.</param>
internal readonly record struct CallbackKey(nint Function, LuaType SelfType, long Self, Type Type);
