using System.Text.Json;

namespace Packer;

internal sealed class ServersCommand : Command
{
    /// <summary>Slow enough to see a download get on.</summary>
    private const int BytesPerSecond = 200_000;

    public override string Name => "servers";

    public override string Help => "FOLDER   all servers for one run of the game: prints their address, and ends when its input does";

    public override int Run(Arguments arguments)
    {
        using var chat = new ChatServer();
        using var content = new ContentServer(arguments.Place(0, "folder")) { BytesPerSecond = BytesPerSecond };
        content.Offer("init-query.php", JsonSerializer.SerializeToUtf8Bytes(new
        {
            param_list = new
            {
                update_url = content.Url,
                switch_list = new { open_fix = false },
                asset_url = content.Url,
                game_host = "127.0.0.1",
                game_port = chat.Port,
            },
        }));
        Console.WriteLine(content.Url);
        while (Console.In.ReadLine() is not null)
        {
            // Whoever started this says nothing; it only goes away one day.
        }
        return 0;
    }
}
