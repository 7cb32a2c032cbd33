/*
 * Connects three clients to a ChatServer and checks that a message reaches all of them, the sender
 * included, and that a bad message ends only its sender's connection. A message is a four-byte
 * little-endian length followed by UTF-8 text.
 */
using System.Net.Sockets;

namespace Packer.Tests;

public sealed class ChatServerTests
{
    [Fact]
    public void Messages_are_broadcast_even_when_clients_disconnect()
    {
        using var server = new ChatServer();
        using var first = new TcpClient("127.0.0.1", server.Port);
        using var second = new TcpClient("127.0.0.1", server.Port);
        using var rude = new TcpClient("127.0.0.1", server.Port);
        Say(rude, 2, 0, 0, 0, (byte)'h', (byte)'i');
        Assert.Equal(["hi", "hi", "hi"], new[] { Hear(rude), Hear(second), Hear(first) });
        // As a signed number this length is -1; the server must hang up, which the client sees as
        // a read of 0 bytes.
        Say(rude, 0xff, 0xff, 0xff, 0xff);
        Assert.Equal(0, rude.GetStream().Read(new byte[1]));
        // The length arrives in two pieces, so the server has to gather it across reads.
        Say(first, 1, 0);
        Say(first, 0, 0, (byte)'!');
        Assert.Equal("!", Hear(second));
    }

    private static void Say(TcpClient guest, params byte[] bytes) => guest.GetStream().Write(bytes);

    private static string Hear(TcpClient guest)
    {
        // Turns a message that never comes into a failure after five seconds instead of a hang.
        guest.ReceiveTimeout = 5000;
        var reader = new BinaryReader(guest.GetStream());
        return System.Text.Encoding.UTF8.GetString(reader.ReadBytes(reader.ReadInt32()));
    }
}
