using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>What a callback is made from; only passed on by generated code.</summary>
public readonly struct CallbackSource
{
    internal ScriptState State { get; init; }

    internal int Function { get; init; }

    internal int Self { get; init; }

    internal CallbackKey Key { get; init; }
}
