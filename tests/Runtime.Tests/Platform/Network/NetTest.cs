using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using SrpEngine;

namespace Runtime.Tests.Platform.Network;

/// <summary>A listening server on a loopback port.</summary>
public abstract class NetTest : RuntimeTest
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly List<Socket> peers = [];

    protected NetTest()
    {
        SRPScheduler.Instance.Initialize();
        Scheduler.AddFrameListener(SRPScheduler.Instance.Update);
        listener.Start();
    }

    protected int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    protected static byte[] Packet(params ReadOnlySpan<byte> body)
    {
        var frame = new byte[4 + body.Length];
        BinaryPrimitives.WriteInt32LittleEndian(frame, body.Length);
        body.CopyTo(frame.AsSpan(4));
        return frame;
    }

    /// <summary>Reads a whole message; null at the end of the stream.</summary>
    protected static byte[]? ReadPacket(Socket peer)
    {
        var header = new byte[4];
        if (!Fill(peer, header))
            return null;
        var body = new byte[BinaryPrimitives.ReadInt32LittleEndian(header)];
        Assert.True(Fill(peer, body), "A message was cut short.");
        return body;
    }

    /// <summary>The server's end of a new connection, open until the test ends.</summary>
    protected Socket Accept()
    {
        var peer = listener.AcceptSocket();
        peer.ReceiveTimeout = peer.SendTimeout = 10_000;
        peers.Add(peer);
        return peer;
    }

    /// <summary>Lets the server's side work at its own pace.</summary>
    protected static Thread Beside(Action work)
    {
        var thread = new Thread(() => work()) { IsBackground = true };
        thread.Start();
        return thread;
    }

    public override void Dispose()
    {
        peers.ForEach(static peer => peer.Dispose());
        listener.Stop();
        SRPScheduler.Instance.Dispose();
        base.Dispose();
    }

    private static bool Fill(Socket peer, Span<byte> target)
    {
        while (target.Length > 0)
        {
            var count = peer.Receive(target);
            if (count == 0)
                return false;
            target = target[count..];
        }
        return true;
    }
}
