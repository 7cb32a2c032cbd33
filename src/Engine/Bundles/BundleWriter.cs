using System.IO.Compression;

namespace Engine;

/// <summary>Writes a bundle file. The same content gives the same bytes.</summary>
public sealed class BundleWriter(string bundleName)
{
    // ZIP files can't hold earlier dates; a real one would make each build differ.
    private static readonly DateTimeOffset FixedDate = new(1980, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private readonly List<BundleContents.Line> lines = [];
    private readonly List<(string Entry, byte[] Content, bool IsPacked)> entries = [];
    private string? lastAsset;

    /// <summary>Adds an object. Objects of one asset are added one after the other, the main one first.</summary>
    /// <param name="asset">The asset's full name.</param>
    /// <param name="kind">The name of its <see cref="AssetKind"/>.</param>
    /// <param name="name">The name that the loaded object gets.</param>
    /// <param name="content">What the kind reads.</param>
    /// <param name="links">Full names of the assets that it refers to, so that they are loaded along with it.</param>
    /// <param name="isPacked">True for content that is compressed already, such as JPEG.</param>
    public void Add(string asset, string kind, string name, byte[] content, IEnumerable<string>? links = null, bool isPacked = false)
    {
        asset = Clean(asset).ToLowerInvariant();
        name = Clean(name);
        if (asset != lastAsset)
            lines.Add(new BundleContents.Line(lastAsset = asset, null, "", []));
        var entry = entries.Exists(other => other.Entry == asset) ? $"{asset}#{name}.{kind}" : asset;
        lines.Add(new BundleContents.Line(name, kind, entry, [.. links ?? []]));
        entries.Add((entry, content, isPacked));
    }

    public void Write(Stream target)
    {
        using var archive = new ZipArchive(target, ZipArchiveMode.Create, leaveOpen: true);
        Write(archive, BundleContents.EntryName, new BundleContents(bundleName, lines).ToBytes(), isPacked: false);
        foreach (var (entry, content, isPacked) in entries)
            Write(archive, entry, content, isPacked);
    }

    public byte[] ToBytes()
    {
        using var target = new MemoryStream();
        Write(target);
        return target.ToArray();
    }

    // Tabs and line breaks divide the table of contents.
    private static string Clean(string name) => string.Concat(name.Select(letter => char.IsControl(letter) ? ' ' : letter));

    private static void Write(ZipArchive archive, string name, byte[] content, bool isPacked)
    {
        var entry = archive.CreateEntry(name, isPacked ? CompressionLevel.NoCompression : CompressionLevel.Optimal);
        entry.LastWriteTime = FixedDate;
        using var stream = entry.Open();
        stream.Write(content);
    }
}
