namespace Scripting;

/// <summary>The constructor arguments of a callback; generated code only forwards them.</summary>
public readonly struct CallbackSource
{
    internal ScriptState State { get; init; }

    internal int Function { get; init; }

    internal int Self { get; init; }

    internal CallbackKey Key { get; init; }
}
