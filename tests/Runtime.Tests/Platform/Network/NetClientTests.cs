using System.Diagnostics;
using System.Net.Sockets;
using System.Text;
using SrpEngine.Modules;
using NetClient = SrpEngine.Modules.NetClient;

namespace Runtime.Tests.Platform.Network;

public sealed class NetClientTests : NetTest
{
    private readonly NetClient client = new();
    private readonly List<string> received = [];
    private readonly List<NetClient> connected = [];
    private int disconnects;

    public NetClientTests()
    {
        client.ReceiveEvent += (message, length) => received.Add(Encoding.ASCII.GetString(message, 0, length));
        client.DisconnectEvent += () => disconnects++;
    }

    public override void Dispose()
    {
        connected.ForEach(static client => client.Disconnect());
        base.Dispose();
    }

    [Fact]
    public void Messages_of_any_length_arrive_whole_and_in_order_however_the_bytes_come()
    {
        var peer = Connect();
        client.SetKeepAlive(1, 30_000, 5_000);
        string[] sent = ["one", "", new string('x', 20_000), "two", new string('y', 300_000), "three"];
        foreach (var b in (byte[])[.. Bytes("one"), .. Bytes("")])
        {
            peer.Send([b]);
            Frame.Run();
        }
        var rest = sent[2..].SelectMany(Bytes).ToArray();
        Beside(() =>
        {
            for (var at = 0; at < rest.Length; at += 7001)
                peer.Send(rest.AsSpan(at, Math.Min(7001, rest.Length - at)));
        });
        RunUntil(() => received.Count == sent.Length);
        Assert.Equal(sent, received);

        foreach (var text in sent)
            client.SendMsg(Encoding.ASCII.GetBytes(text));
        var back = new List<string>();
        var reading = Beside(() => back.AddRange(sent.Select(_ => Encoding.ASCII.GetString(ReadPacket(peer)!))));
        RunUntil(() => !reading.IsAlive);
        Assert.Equal(sent, back);
    }

    [Theory]
    [InlineData(4, 4, null)]
    [InlineData(49, 10, null)]
    [InlineData(50, 10, null)]
    [InlineData(999, 199, null)]
    [InlineData(2000, 200, null)]
    [InlineData(2001, 200, 1801)]
    public void A_frame_hands_out_a_fifth_within_bounds_and_warns_of_a_flood(int waiting, int handedOut, int? warning)
    {
        int? warned = null;
        client.OnReadCountWarningEvent = count => warned = count;
        var peer = Connect();
        client.minReadMsgCountPerFrame = client.maxReadMsgCountPerFrame = 0;
        peer.Send(Enumerable.Repeat(Packet(1), waiting).SelectMany(static f => f).ToArray());
        RunUntil(() => client.ReadMessageCount == waiting);
        Assert.Empty(received);

        (client.minReadMsgCountPerFrame, client.maxReadMsgCountPerFrame) = (10, 200);
        warned = null;
        Frame.Run();
        Assert.Equal(handedOut, received.Count);
        Assert.Equal(warning, warned);
    }

    [Fact]
    public void A_flood_loses_nothing_and_comes_in_portions()
    {
        const int count = 100_000;
        var peer = Connect();
        var flood = Enumerable.Range(0, count).SelectMany(static i => Bytes($"{i}")).ToArray();
        Beside(() => peer.Send(flood));
        while (received.Count < count)
        {
            var before = received.Count;
            SrpEngine.SRPScheduler.Instance.Update();
            Assert.InRange(received.Count - before, 0, 200);
        }
        Assert.Equal(Enumerable.Range(0, count).Select(static i => $"{i}"), received);
    }

    [Fact]
    public void A_message_beyond_the_limit_ends_the_connection_before_it_is_stored()
    {
        var peer = Connect();
        peer.Send([.. Bytes("before"), 0x00, 0x00, 0x00, 0x80, 1, 2, 3]);
        RunUntil(() => disconnects > 0 && received.Count > 0);
        Assert.Equal(["before"], received);
        Assert.Equal(["[NetClient]The server announced a message of 2147483648 bytes, more than the allowed 16777216: the connection ends."], TakeErrors());
        Assert.Equal(0, peer.Receive(new byte[1]));
    }

    [Fact]
    public void A_server_that_closes_leaves_what_arrived_whole_even_if_sending_fails_first()
    {
        var peer = Connect(receive: false);
        var words = Enumerable.Range(0, 5000).Select(static i => $"word {i}").ToArray();
        peer.Send([.. words.SelectMany(Bytes), 9, 0, 0, 0, .. "half"u8]);
        client.StartReceive();
        client.SendMsg([1]);
        peer.Close(); // with our message unread, which resets the connection
        for (var i = 0; i < 5 && disconnects == 0; i++)
        {
            client.SendMsg([2]);
            Frame.Run();
        }
        RunUntil(() => disconnects > 0 && client.ReadMessageCount == 0);
        Assert.Equal(words, received);
        TakeErrors();
        Assert.False(Connects(client));
    }

    [Fact]
    public void Disconnect_finishes_what_is_half_sent_and_then_all_that_is_queued()
    {
        var peer = Connect();
        var long1 = new byte[8_000_000];
        new Random(1).NextBytes(long1);
        client.sendMsgCountPerFrame = 2;
        client.SendMsg([9]);
        client.SendMsg(long1);
        client.SendMsg([1, 2, 3]);
        client.SendMsg([]);
        RunUntil(() => client.WriteMessageCount == 1);
        var start = Stopwatch.GetTimestamp();
        client.DisconnectEvent += () =>
        {
            if (disconnects < 10)
                client.SendMsg("a goodbye, which doesn't call this again"u8.ToArray());
        };
        client.Disconnect();
        // Nobody reads yet: waiting for the server would take much longer.
        Assert.InRange(Stopwatch.GetElapsedTime(start).TotalSeconds, 0.0, 2.0);
        Assert.Equal(1, disconnects);
        client.SendMsg([4]);
        Assert.Equal(2, disconnects);
        client.Disconnect();
        Assert.Equal(2, disconnects);

        peer.Send(Packet(1)); // unread data must not reset the connection
        Assert.Equal([9], ReadPacket(peer)!);
        Assert.Equal(long1, ReadPacket(peer)!);
        Assert.Equal([1, 2, 3], ReadPacket(peer)!);
        Assert.Equal([], ReadPacket(peer)!);
        Assert.Null(ReadPacket(peer));
        for (var i = 0; i < 10; i++)
            Frame.Run();
        Assert.Equal(2, disconnects);
    }

    [Fact]
    public void One_group_leaves_each_frame_and_a_backlog_warns()
    {
        var warnings = new List<int>();
        client.OnWriteCountWarningEvent = warnings.Add;
        var peer = Connect();
        for (var i = 0; i < 15; i++)
            client.SendMsg([1, 0]);
        Assert.Equal([10, 11, 12, 13], warnings);
        Assert.Equal(14, client.WriteMessageCount);
        Frame.Run();
        Assert.Equal(13, client.WriteMessageCount);
        client.sendMsgCountPerFrame = 4;
        for (var i = 0; i < 4; i++)
            client.SendMsg([2, 0]);
        client.PrintWriteQueueDebugLog();
        Assert.Equal(["total write buffer:17\t[1] 13\t[2] 4\t"], TakeErrors());
        for (var i = 0; i < 13; i++)
            Frame.Run();
        Assert.Equal(1, client.WriteMessageCount);
    }

    [Fact]
    public void A_long_queue_is_logged_once()
    {
        var warnings = new List<string>();
        Connect();
        Log.Written += Take;
        for (var i = 0; i < 300; i++)
            client.SendMsg([1, 0]);
        Log.Written -= Take;
        Assert.Contains("100 messages wait to be sent", Assert.Single(warnings));

        void Take(string message, string trace, LogKind kind) => warnings.Add(message);
    }

    [Theory]
    [InlineData("a name longer than any that a resolver would ever be able to ask for", "[NetClient]Connect failed: can not resolve DNS.", true)]
    [InlineData("127.0.0.1", "[NetClient]Socket receive: Connection refused", false)]
    public void A_connection_that_fails_says_so_on_the_main_thread(string host, string error, bool canBeTriedAgain)
    {
        using var taken = new TcpClient();
        taken.Client.Bind(new System.Net.IPEndPoint(System.Net.IPAddress.Loopback, 0));
        bool? result = null;
        client.Connect(host, ((System.Net.IPEndPoint)taken.Client.LocalEndPoint!).Port, connected =>
        {
            Assert.True(MainThread.IsCurrent);
            result = connected;
        });
        Assert.Null(result);
        RunUntil(() => result is not null);
        Assert.False(result);
        Assert.Equal([error], TakeErrors());
        result = null;
        client.Connect("127.0.0.1", Port, connected => result = connected);
        RunUntil(() => result is not null);
        Assert.Equal(canBeTriedAgain, result);
        client.Disconnect();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_connect_can_be_given_up(bool clears)
    {
        client.Connect("127.0.0.1", Port, _ => Assert.Fail("Nobody waits for this any more."));
        var peer = Accept();
        if (clears)
            client.Clear();
        else
            client.Disconnect();
        RunUntil(() => peer.Poll(0, SelectMode.SelectRead));
        Assert.Equal(0, peer.Receive(new byte[1]));
        client.Disconnect();
        RunFrames(3);
        Assert.Equal(0, disconnects);
        bool? result = null;
        client.Connect("127.0.0.1", Port, stands => result = stands);
        Assert.False(result);
    }

    [Fact]
    public void A_client_that_has_ended_costs_nothing()
    {
        const int count = 20;
        var before = GC.GetTotalMemory(forceFullCollection: true);
        var used = new List<WeakReference>();
        for (var n = 0; n < count; n++)
            used.Add(new WeakReference(UseAndLose()));
        RunFrames(3);
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, long.MinValue, count * 10_000);
        connected.Clear();
        GC.Collect();
        Assert.InRange(used.Count(static client => client.IsAlive), 0, 1);
    }

    [Fact]
    public void A_failing_handler_loses_only_its_own_message_and_Clear_ends_delivery()
    {
        client.ReceiveEvent += (message, length) =>
        {
            if (message[0] == 'b')
                throw new InvalidOperationException("handler");
        };
        var peer = Connect();
        peer.Send([.. Bytes("a"), .. Bytes("b"), .. Bytes("c")]);
        RunUntil(() => received.Count == 3);
        Assert.StartsWith("[NetClient]ProcessReadBuffer, Exception, System.InvalidOperationException: handler", Assert.Single(TakeErrors()));
        client.Clear();
        client.Clear();
        peer.Send([.. Bytes("dd"), .. Bytes(""), .. Bytes("dd")]);
        RunUntil(() => client.ReadMessageCount == 3);
        Frame.Run();
        client.PrintReadQueueDebugLog();
        Assert.Equal(["total read buffer:3\t[25700] 2\t[0] 1\t"], TakeErrors());
    }

    [Fact]
    public void Messages_come_from_the_socket_to_the_handler_without_allocating()
    {
        const int count = 100_000;
        client.Clear();
        var counting = new NetClient { minReadMsgCountPerFrame = 2000, maxReadMsgCountPerFrame = 2000 };
        var arrived = 0;
        counting.ReceiveEvent += (_, _) => arrived++;
        var peer = Connect(counting);
        var block = Enumerable.Repeat(Packet(new byte[100]), 1000).SelectMany(static f => f).ToArray();
        Beside(() =>
        {
            for (var i = 0; i < 2 * count / 1000; i++)
                peer.Send(block);
        });
        // The first half lets all buffers grow to their size.
        while (arrived < count)
            SrpEngine.SRPScheduler.Instance.Update();
        var allocated = GC.GetTotalAllocatedBytes(precise: true);
        while (arrived < 2 * count)
            SrpEngine.SRPScheduler.Instance.Update();
        Assert.InRange(GC.GetTotalAllocatedBytes(precise: true) - allocated, 0, 20_000);
    }

    /// <summary>Makes a client that the server leaves after two messages.</summary>
    private NetClient UseAndLose()
    {
        var used = new NetClient();
        var heard = 0;
        used.ReceiveEvent += (_, _) => heard++;
        var peer = Connect(used);
        peer.Send([.. Packet(1), .. Packet(2)]);
        peer.Shutdown(SocketShutdown.Both);
        RunUntil(() => heard == 2);
        return used;
    }

    private Socket Connect(NetClient? other = null, bool receive = true)
    {
        var connecting = other ?? client;
        bool? result = null;
        connecting.Connect("127.0.0.1", Port, stands => result = stands);
        var peer = Accept();
        RunUntil(() => result is not null);
        Assert.True(result);
        connected.Add(connecting);
        if (receive)
            connecting.StartReceive();
        return peer;
    }

    private bool Connects(NetClient again)
    {
        bool? result = null;
        again.Connect("127.0.0.1", Port, connected => result = connected);
        return result ?? true;
    }

    private static byte[] Bytes(string text) => Packet(Encoding.ASCII.GetBytes(text));
}
