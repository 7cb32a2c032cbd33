namespace Packer;

/// <summary>The result of a packer run.</summary>
/// <param name="Bundles">All bundles in the order of the manifest.</param>
/// <param name="Changed">How many bundles were rebuilt, including the program's own and those of scripts.</param>
/// <param name="Version">The version text of this state of the game.</param>
/// <param name="Warnings">Inconsistencies in the data, each with file, line and reason.</param>
public sealed record PackResult(IReadOnlyList<PackedBundle> Bundles, int Changed, string Version, IReadOnlyList<string> Warnings);
