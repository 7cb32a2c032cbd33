using System.IO.Compression;

namespace Engine;

/// <summary>Writes a bundle file. The same content gives the same bytes.</summary>
public sealed class BundleWriter(string bundleName)
{
    // ZIP files can't hold earlier dates; a real one would make each build differ.
    private static readonly DateTimeOffset FixedDate = new(1980, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private readonly List<BundleContents.Line> lines = [];
    private readonly List<(string Entry, byte[] Content, bool IsCompressed)> entries = [];
    private readonly HashSet<string> assetNames = [];
    private string? lastAsset;

    /// <summary>Adds an object. Objects of one asset are added one after the other, the main one first.</summary>
    /// <param name="asset">The asset's full name.</param>
    /// <param name="kind">The name of its <see cref="AssetKind"/>.</param>
    /// <param name="name">The name that the loaded object gets.</param>
    /// <param name="content">What the kind reads.</param>
    /// <param name="links">Full names of the assets that it refers to, so that they are loaded along with it.</param>
    /// <param name="isCompressed">True for content that is compressed already, such as JPEG.</param>
    public void Add(string asset, string kind, string name, byte[] content, IEnumerable<string>? links = null, bool isCompressed = false)
    {
        asset = Sanitize(asset).ToLowerInvariant();
        name = Sanitize(name);
        if (asset != lastAsset)
            lines.Add(new BundleContents.Line(lastAsset = asset, null, "", []));
        var entry = assetNames.Add(asset) ? asset : $"{asset}#{name}.{kind}";
        lines.Add(new BundleContents.Line(name, kind, entry, [.. links ?? []]));
        entries.Add((entry, content, isCompressed));
    }

    public void Write(Stream target)
    {
        using var archive = new ZipArchive(target, ZipArchiveMode.Create, leaveOpen: true);
        Write(archive, BundleContents.EntryName, new BundleContents(bundleName, lines).ToBytes(), isCompressed: false);
        foreach (var (entry, content, isCompressed) in entries)
            Write(archive, entry, content, isCompressed);
    }

    public byte[] ToBytes()
    {
        using var target = new MemoryStream();
        Write(target);
        return target.ToArray();
    }

    // Tabs and line breaks are the separators of the table of contents.
    private static string Sanitize(string name) => string.Concat(name.Select(character => char.IsControl(character) ? ' ' : character));

    private static void Write(ZipArchive archive, string name, byte[] content, bool isCompressed)
    {
        var entry = archive.CreateEntry(name, isCompressed ? CompressionLevel.NoCompression : CompressionLevel.Optimal);
        entry.LastWriteTime = FixedDate;
        using var stream = entry.Open();
        stream.Write(content);
    }
}
