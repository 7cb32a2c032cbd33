using System.Text;

namespace Packer;

internal sealed class ChatCommand : Command
{
    private const int DefaultPort = 7777;

    public override string Name => "chat";

    public override string Help => "[--port N]   a small game server on this machine that sends every message to all who are connected";

    public override int Run(Arguments arguments)
    {
        var port = arguments.Number("port");
        using var server = new ChatServer(port == 0 ? DefaultPort : port);
        server.Received += static message => Console.WriteLine(Encoding.UTF8.GetString(message));
        Console.WriteLine($"127.0.0.1:{server.Port}   (Ctrl+C ends it)");
        WaitForInterrupt();
        return 0;
    }
}
