using System.Text.Json;

namespace Packer;

/// <summary>
/// All servers of a game on this machine: one with its files, one for its players to talk. The first also tells where both are, in
/// the answer to the query that every client begins with.
/// </summary>
public sealed class GameServers : IDisposable
{
    private readonly ChatServer chat = new();
    private readonly ContentServer content;

    /// <param name="folder">The download folder that was packed.</param>
    /// <param name="bytesPerSecond">For each transfer; 0 is as fast as it goes.</param>
    public GameServers(string folder, int bytesPerSecond = 0)
    {
        content = new ContentServer(folder) { BytesPerSecond = bytesPerSecond };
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
    }

    /// <summary>What the game has to know.</summary>
    public string Url => content.Url;

    public void Dispose()
    {
        content.Dispose();
        chat.Dispose();
    }
}
