namespace Packer;

internal sealed class ServersCommand : Command
{
    /// <summary>Slow enough to see a download get on.</summary>
    private const int BytesPerSecond = 200_000;

    public override string Name => "servers";

    public override string Help => "FOLDER   all servers for one run of the game: prints their address, and ends when its input does";

    public override int Run(Arguments arguments)
    {
        using var servers = new GameServers(arguments.Place(0, "folder"), BytesPerSecond);
        Console.WriteLine(servers.Url);
        while (Console.In.ReadLine() is not null)
        {
            // Whoever started this says nothing; it only goes away one day.
        }
        return 0;
    }
}
