namespace Packer;

/// <summary>A finished bundle file.</summary>
/// <param name="Name">Lower case, with "/" between folders.</param>
/// <param name="Hash">The hash of its content.</param>
/// <param name="Size">Its size in bytes.</param>
/// <param name="Uses">The bundles that its assets refer to directly.</param>
public sealed record PackedBundle(string Name, Hash128 Hash, long Size, IReadOnlyList<string> Uses)
{
    public string FileName => $"{Name}-{Hash}";
}
