namespace Scripting;

/// <summary>What makes two callbacks the same one: the function, its self and the delegate type.</summary>
internal readonly record struct CallbackKey(nint Function, nint Self, Type Type);
