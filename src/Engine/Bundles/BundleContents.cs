using System.Text;

namespace Engine;

/// <summary>
/// The table of contents of a bundle, as text that any tool can show: the bundle's name, then a line for each asset, and
/// indented below it "kind, name, file in the archive, links…" for each of its objects. Fields are separated by tabs.
/// </summary>
internal sealed class BundleContents(string bundleName, IReadOnlyList<BundleContents.Line> lines)
{
    public const string EntryName = "contents.txt";

    /// <summary>In bytes; ample for the 65,535 entries that an archive can have.</summary>
    private const int MaxSize = 32 * 1024 * 1024;

    /// <summary>Parsing allocates for every field, so their number is limited too.</summary>
    private const int MaxFields = 2_000_000;

    private const string Magic = "brennik-bundle-1";

    /// <param name="Kind">Null on the line of an asset.</param>
    public readonly record struct Line(string Name, string? Kind, string Entry, string[] Links);

    public string BundleName { get; } = bundleName;

    public IReadOnlyList<Line> Lines { get; } = lines;

    /// <summary>Whether a table of contents is small enough to be read.</summary>
    public static bool Allows(ReadOnlySpan<byte> content) => content.Length <= MaxSize && content.Count((byte)'\t') <= MaxFields;

    /// <exception cref="InvalidDataException">The content is not a valid table of contents.</exception>
    public static BundleContents Read(Archive archive)
    {
        var content = archive.Read(EntryName, MaxSize);
        // Each entry of the archive has one line, and at most one more for its asset.
        if (content.AsSpan().Count((byte)'\n') > 2 * archive.EntryCount || !Allows(content))
            throw new InvalidDataException("its table of contents is damaged");
        var text = Encoding.UTF8.GetString(content).Split('\n', StringSplitOptions.RemoveEmptyEntries);
        var head = text.Length > 0 ? text[0].Split('\t') : [];
        if (head.Length != 2 || head[0] != Magic)
            throw new InvalidDataException("it has no table of contents that this program knows");
        var lines = new List<Line>(text.Length - 1);
        foreach (var line in text.AsSpan(1))
        {
            if (line[0] != '\t')
            {
                lines.Add(new Line(line, null, "", []));
                continue;
            }
            var parts = line.Split('\t');
            if (parts.Length < 4 || lines.Count == 0)
                throw new InvalidDataException("its table of contents is damaged");
            lines.Add(new Line(parts[2], parts[1], parts[3], parts[4..]));
        }
        return new BundleContents(head[1], lines);
    }

    public byte[] ToBytes()
    {
        var text = new StringBuilder();
        text.Append(Magic).Append('\t').Append(BundleName).Append('\n');
        foreach (var line in Lines)
        {
            if (line.Kind is null)
                text.Append(line.Name);
            else
                text.Append('\t').AppendJoin('\t', [line.Kind, line.Name, line.Entry, .. line.Links]);
            text.Append('\n');
        }
        return Encoding.UTF8.GetBytes(text.ToString());
    }
}
