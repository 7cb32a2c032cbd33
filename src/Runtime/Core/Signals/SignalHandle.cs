namespace Brennik;

/// <summary>A subscription to a <see cref="Signal"/>; disposing it more than once does no harm.</summary>
[ScriptType]
public sealed class SignalHandle : IDisposable
{
    private CallbackChain<SignalDelegate>? signalList;
    private CallbackChain<SignalDelegate>.Link? signalNode;

    /// <summary>Creates an empty handle, for a subscription that was refused; disposing it does nothing.</summary>
    public SignalHandle()
    {
    }

    internal SignalHandle(CallbackChain<SignalDelegate> signalList, CallbackChain<SignalDelegate>.Link signalNode)
    {
        this.signalList = signalList;
        this.signalNode = signalNode;
    }

    [ScriptMember]
    public void Dispose()
    {
        if (signalNode is not null)
            signalList?.Remove(signalNode);
        signalList = null;
        signalNode = null;
    }
}
