namespace Scripting;

/// <summary>The identity of a callback: the function, its self and the delegate type.</summary>
internal readonly record struct CallbackKey(nint Function, nint Self, Type Type);
