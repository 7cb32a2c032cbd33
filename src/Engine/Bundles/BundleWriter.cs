using System.Text;

namespace Engine;

/// <summary>Writes a bundle file. The same content gives the same bytes.</summary>
/// <param name="bundleName">The bundle's name.</param>
/// <param name="body">Holds the objects until the bundle is written; by default, that is the memory.</param>
public sealed class BundleWriter(string bundleName, Stream? body = null)
{
    /// <summary>One entry of the archive is the table of contents.</summary>
    internal const int MaxObjects = ArchiveWriter.MaxEntries - 1;

    private readonly List<BundleContents.Line> lines = [];
    private readonly ArchiveWriter archive = new(body ?? new MemoryStream());
    private readonly HashSet<string> assetNames = [];

    /// <summary>The first entry with each image. The models of a kit mostly have the same one inside.</summary>
    private readonly Dictionary<Hash128, string> images = [];
    private string? lastAsset;
    private int objectCount;

    /// <summary>Adds an object. Objects of one asset are added one after the other, the main one first.</summary>
    /// <param name="asset">The asset's full name.</param>
    /// <param name="kind">The name of its <see cref="AssetKind"/>.</param>
    /// <param name="name">The name that the loaded object gets.</param>
    /// <param name="content">What the kind reads.</param>
    /// <param name="links">Full names of the assets that it refers to, so that they are loaded along with it.</param>
    /// <param name="isCompressed">True for content that is compressed already, such as JPEG.</param>
    public void Add(string asset, string kind, string name, byte[] content, IEnumerable<string>? links = null, bool isCompressed = false) =>
        Add(asset, kind, name, new PackedEntry(content, isCompressed), links ?? []);

    /// <inheritdoc cref="Add(string, string, string, byte[], IEnumerable{string}?, bool)"/>
    internal void Add(string asset, string kind, string name, PackedEntry content, IEnumerable<string> links)
    {
        asset = Sanitize(asset).ToLowerInvariant();
        name = Sanitize(name);
        if (asset != lastAsset)
            lines.Add(new BundleContents.Line(lastAsset = asset, null, "", []));
        var entry = assetNames.Add(asset) ? asset : $"{asset}#{name}.{kind}";
        var stored = entry;
        if (kind == "texture" && Hash128.Of(content.Data.Span) is var hash && !images.TryAdd(hash, entry))
        {
            stored = images[hash];
            // Programs demand a file for each object, so this one says where its content is.
            content = new PackedEntry(Encoding.UTF8.GetBytes(stored), isCompressed: false);
        }
        lines.Add(new BundleContents.Line(name, kind, stored, [.. links]));
        archive.Add(entry, content);
        objectCount++;
    }

    /// <exception cref="InvalidDataException">The bundle is too large to be opened.</exception>
    public void Write(Stream target)
    {
        if (objectCount > MaxObjects)
            throw new InvalidDataException($"it has {objectCount:#,0} objects, more than {MaxObjects:#,0}");
        var contents = new BundleContents(bundleName, lines).ToBytes();
        if (!BundleContents.Allows(contents))
            throw new InvalidDataException("its table of contents is too large");
        archive.WriteTo(target, BundleContents.EntryName, new PackedEntry(contents, isCompressed: false));
    }

    public byte[] ToBytes()
    {
        using var target = new MemoryStream();
        Write(target);
        return target.ToArray();
    }

    // Tabs and line breaks are the separators of the table of contents.
    private static string Sanitize(string name) => string.Concat(name.Select(character => char.IsControl(character) ? ' ' : character));
}
