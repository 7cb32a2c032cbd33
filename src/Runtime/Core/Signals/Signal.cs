namespace Brennik;

/// <summary>An event whose handlers are called in the order in which they subscribed.</summary>
public sealed class Signal
{
    private CallbackChain<SignalDelegate>? handlers;

    /// <returns>What ends the subscription when it is disposed.</returns>
    public SignalHandle Add(SignalDelegate callback)
    {
        handlers ??= new CallbackChain<SignalDelegate>();
        return new SignalHandle(handlers, handlers.Add(callback));
    }

    /// <summary>Calls all handlers; what one throws reaches the caller, and those behind it are not called.</summary>
    public void Invoke(params object[] args)
    {
        if (handlers is null)
            return;
        foreach (var handler in handlers)
            handler.Callback(args);
    }

    public void Clear() => handlers?.Clear();
}
