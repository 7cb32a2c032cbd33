namespace Packer;

/// <summary>What to pack, and where to.</summary>
/// <param name="Game">The folder of the game's files.</param>
/// <param name="Output">Gets the folders "packaged" and "download".</param>
public sealed record PackOptions(string Game, string Output)
{
    /// <summary>The bytes with which the packaged script bundles are coded, as decimal numbers with commas; empty for none.</summary>
    public string AssetKey { get; init; } = "";
}
