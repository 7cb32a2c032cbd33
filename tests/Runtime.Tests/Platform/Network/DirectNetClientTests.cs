namespace Runtime.Tests.Platform.Network;

public sealed class DirectNetClientTests : NetTest
{
    [Fact]
    public void A_message_larger_than_the_buffer_arrives_whole()
    {
        var (client, body) = (new NetClient(), new byte[300_000]);
        new Random(1).NextBytes(body);
        byte[]? received = null;
        client.ReceiveEvent += (message, length) => received = message[..(int)length];
        client.Connect("127.0.0.1", Port, _ => client.StartReceive());
        _ = Accept().SendAsync(Packet(body));

        RunUntil(() => received is not null);
        Assert.Equal(body, received);
        client.Disconnect();
    }

    [Fact]
    public void Hands_out_a_whole_block_at_once_and_tells_when_each_message_has_left()
    {
        var client = new NetClient();
        var frames = new List<long>();
        client.ReceiveEvent += (_, _) => frames.Add(Time.FrameCount);
        bool? result = null;
        client.Connect("127.0.0.1", Port, stands => result = stands);
        var peer = Accept();
        RunUntil(() => result is not null);
        peer.Send(Enumerable.Repeat(Packet(7), 300).SelectMany(static f => f).ToArray());
        client.StartReceive();
        RunUntil(() => frames.Count == 300);
        Assert.Single(frames.Distinct());

        var sent = new List<int>();
        client.SendMsg([1], () =>
        {
            sent.Add(1);
            throw new InvalidOperationException("sent");
        });
        client.SendMsg([2], () => sent.Add(2));
        client.SendMsg([3], null);
        Assert.Empty(sent);
        RunUntil(() => sent.Count == 2);
        Assert.Equal([1, 2], sent);
        Assert.Contains("InvalidOperationException: sent", Assert.Single(TakeErrors()));
        client.Disconnect();
        Assert.Equal([[1], [2], [3]], new[] { ReadPacket(peer)!, ReadPacket(peer)!, ReadPacket(peer)! });
    }
}
