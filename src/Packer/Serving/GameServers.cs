using System.Text.Json;

namespace Packer;

/// <summary>
/// A game's local servers: content and chat. The content server also reports both addresses in
/// its response to the client's initial query.
/// </summary>
public sealed class GameServers : IDisposable
{
    private readonly ChatServer chat = new();
    private readonly ContentServer content;

    /// <param name="folder">The download folder that was packed.</param>
    /// <param name="bytesPerSecond">The bandwidth limit per transfer; 0 is unlimited.</param>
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

    /// <summary>The URL to pass to the game.</summary>
    public string Url => content.Url;

    public void Dispose()
    {
        content.Dispose();
        chat.Dispose();
    }
}
