namespace Brennik;

/// <summary>An event whose handlers are called in the order in which they subscribed.</summary>
public sealed class Signal
{
    private CallbackChain<SignalDelegate>? handlers;

    /// <returns>A handle that unsubscribes when it is disposed.</returns>
    public SignalHandle Add(SignalDelegate callback)
    {
        handlers ??= new CallbackChain<SignalDelegate>();
        return new SignalHandle(handlers, handlers.Add(callback, Lifetime.Program));
    }

    /// <summary>Calls all handlers; an exception propagates to the caller and skips the remaining handlers.</summary>
    public void Invoke(params object[] args)
    {
        if (handlers is null)
            return;
        foreach (var handler in handlers)
            handler.Callback(args);
    }

    public void Clear() => handlers?.Clear();
}
