namespace SrpEngine.Modules;

/// <summary>Hands the game server's messages to scripts.</summary>
public static class NetClientExtensions
{
    /// <summary>Takes a message: a view of the client's buffer, valid during the call, and its length.</summary>
    [ScriptType("NetClientExtensions.ReceiveMessageDelegate")]
    public delegate void ReceiveMessageDelegate(ReadOnlyMemory<byte> message, int len);

    /// <returns>The handle that ends this subscription; each call makes a new one.</returns>
    [ScriptMember]
    public static NetClient.ReceiveDelegate ListenMessage(this NetClient client, ReceiveMessageDelegate handler)
    {
        void Adapter(byte[] message, int length) => handler(message.AsMemory(0, length), length);
        NetClient.ReceiveDelegate handle = Adapter;
        client.ReceiveEvent += handle;
        return handle;
    }

    [ScriptMember] public static void UnlistenMessage(this NetClient client, NetClient.ReceiveDelegate? handle) => client.ReceiveEvent -= handle;

    [ScriptMember]
    public static NetClient.DisconnectDelegate ListenDisconnect(this NetClient client, NetClient.DisconnectDelegate handler)
    {
        client.DisconnectEvent += handler;
        return handler;
    }

    [ScriptMember] public static void UnlistenDisconnect(this NetClient client, NetClient.DisconnectDelegate? handle) => client.DisconnectEvent -= handle;
}
