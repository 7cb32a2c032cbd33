namespace Packer;

/// <summary>What to pack, and where to.</summary>
/// <param name="Game">The folder of the game's files.</param>
/// <param name="Output">Gets the folders "packaged" and "download".</param>
public sealed record PackOptions(string Game, string Output)
{
    /// <summary>The XOR key for packaged script bundles, as comma-separated decimal bytes; empty disables it.</summary>
    public string AssetKey { get; init; } = "";

    /// <summary>The file of the private key with which the list of scripts is signed; empty leaves it unsigned.</summary>
    public string SigningKey { get; init; } = "";
}
