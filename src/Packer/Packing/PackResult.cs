namespace Packer;

/// <summary>What a run of the packer has done.</summary>
/// <param name="Bundles">All bundles in the order of the manifest.</param>
/// <param name="Changed">How many had to be made anew, the program's own assets among them.</param>
/// <param name="Version">The version text of this state of the game.</param>
/// <param name="Warnings">What doesn't fit together, with file, line and reason.</param>
public sealed record PackResult(IReadOnlyList<PackedBundle> Bundles, int Changed, string Version, IReadOnlyList<string> Warnings);
