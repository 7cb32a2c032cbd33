using System.Text;

namespace Packer;

/// <summary>Translations as translators write them (.po), compiled to the binary catalog that the game reads.</summary>
public sealed class CatalogImporter : Importer
{
    private const uint Magic = 0x950412de;
    private const int HeaderLength = 28;

    public override IReadOnlyList<string> Kinds { get; } = ["text"];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, BundleInputs inputs) =>
        [new ImportedObject("text", file.Title, Compile(TranslationReader.Read(file.FullPath, (line, problem) => inputs.Warn(file, line, problem))), [])];

    /// <summary>Writes the .mo format: two tables of lengths and offsets, for the originals in byte order and for their translations.</summary>
    private static byte[] Compile(IReadOnlyDictionary<string, string> translations)
    {
        var entries = translations
            .Select(static pair => (Original: Encoding.UTF8.GetBytes(pair.Key), Translation: Encoding.UTF8.GetBytes(pair.Value)))
            .OrderBy(static entry => entry.Original, Comparer<byte[]>.Create(static (a, b) => a.AsSpan().SequenceCompareTo(b)))
            .ToArray();
        var tableLength = entries.Length * 2 * sizeof(int);
        var catalog = new MemoryStream();
        var writer = new BinaryWriter(catalog);
        writer.Write(Magic);
        writer.Write(0);
        writer.Write(entries.Length);
        writer.Write(HeaderLength);
        writer.Write(HeaderLength + tableLength);
        writer.Write(0);
        writer.Write(HeaderLength + 2 * tableLength);
        var texts = entries.Select(static entry => entry.Original).Concat(entries.Select(static entry => entry.Translation)).ToArray();
        var offset = HeaderLength + 2 * tableLength;
        foreach (var text in texts)
        {
            writer.Write(text.Length);
            writer.Write(offset);
            offset += text.Length + 1;
        }
        foreach (var text in texts)
        {
            writer.Write(text);
            writer.Write((byte)0);
        }
        return catalog.ToArray();
    }
}
