using System.Buffers.Binary;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using SrpEngine;
using SrpEngine.Modules;

namespace Benchmarks;

/// <summary>How many messages a second come from the game server's socket to the game.</summary>
internal sealed class MessageReading : Benchmark
{
    private const int Length = 100; // bytes
    private const int Block = 1000; // messages
    private const int Blocks = 400;
    private const int Rounds = 5;

    public override void Run()
    {
        SRPScheduler.Instance.Initialize();
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var client = new NetClient { minReadMsgCountPerFrame = 2 * Block, maxReadMsgCountPerFrame = 2 * Block };
        var arrived = 0;
        client.ReceiveEvent += (_, _) => arrived++;
        client.Connect("127.0.0.1", ((IPEndPoint)listener.LocalEndpoint).Port, _ => client.StartReceive());
        using var server = listener.AcceptSocket();
        var best = 0.0;
        for (var round = 0; round < Rounds; round++)
        {
            arrived = 0;
            var sending = new Thread(() => Send(server));
            var start = Stopwatch.GetTimestamp();
            sending.Start();
            while (arrived < Blocks * Block)
                SRPScheduler.Instance.Update();
            best = Math.Max(best, arrived / Stopwatch.GetElapsedTime(start).TotalSeconds);
            sending.Join();
        }
        client.Disconnect();
        SRPScheduler.Instance.Dispose();
        Report.AtLeast($"messages of {Length} bytes from the socket to the game", best, "a second", 200_000);
    }

    private static void Send(Socket server)
    {
        var block = new byte[Block * (sizeof(int) + Length)];
        for (var message = 0; message < Block; message++)
            BinaryPrimitives.WriteInt32LittleEndian(block.AsSpan(message * (sizeof(int) + Length)), Length);
        for (var i = 0; i < Blocks; i++)
            server.Send(block);
    }
}
