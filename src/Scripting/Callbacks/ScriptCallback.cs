using System.Runtime.InteropServices;

namespace Scripting;

/// <summary>A Lua function behind a C# delegate. The binding has a class of these for each delegate type.</summary>
public abstract class ScriptCallback : ScriptReference
{
    private readonly int self;
    private readonly CallbackKey key;
    private readonly GCHandle handle;

    protected ScriptCallback(CallbackSource source)
        : base(source.State, source.Function)
    {
        self = source.Self;
        key = source.Key;
        handle = GCHandle.Alloc(this, GCHandleType.Weak);
        Delegate = Wrap();
    }

    /// <summary>The delegate that C# gets; always the same one, so that it can be removed where it was added.</summary>
    internal Delegate Delegate { get; }

    internal GCHandle Handle => handle;

    private protected override ReleaseQueue.Entry Entry => new(Id, self, key, handle);

    protected abstract Delegate Wrap();

    /// <summary>Begins a call of the function, with its self as the first argument if it has one.</summary>
    protected ScriptInvocation Begin()
    {
        var call = new ScriptInvocation(this);
        if (self != 0)
            Lua.RawGetIndex(call.Stack.Pointer, Lua.Registry, self);
        return call;
    }
}
