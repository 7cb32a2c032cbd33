namespace Packer;

internal sealed class ServersCommand : Command
{
    /// <summary>Throttled so that the progress of a download is visible.</summary>
    private const int BytesPerSecond = 200_000;

    public override string Name => "servers";

    public override string Help => "FOLDER   all servers for one run of the game: prints their address, and ends when its input does";

    public override int Run(Arguments arguments)
    {
        using var servers = new GameServers(arguments.Positional(0, "folder"), BytesPerSecond);
        Console.WriteLine(servers.Url);
        while (Console.In.ReadLine() is not null)
        {
            // The parent process sends nothing; the loop ends when it closes the pipe.
        }
        return 0;
    }
}
