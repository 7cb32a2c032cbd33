using System.Globalization;
using System.Text;

namespace Packer;

/// <summary>
/// The incremental build cache: a fingerprint of each bundle's inputs, so that only changed bundles are rebuilt. It is a
/// text file with a line for each bundle.
/// </summary>
internal sealed class PackState(string path)
{
    private const string WarningPrefix = "\t";

    private readonly Dictionary<string, Entry> known = Load(path);

    /// <param name="Fingerprint">The hash of the bundle's inputs.</param>
    /// <param name="Bundle">The bundle.</param>
    /// <param name="Warnings">What was wrong with its files.</param>
    public sealed record Entry(string Fingerprint, PackedBundle Bundle, List<string> Warnings);

    /// <summary>The previous run's bundle, if its inputs are unchanged.</summary>
    public Entry? Find(string name, string fingerprint) =>
        known.TryGetValue(name, out var entry) && entry.Fingerprint == fingerprint ? entry : null;

    public void Save(IEnumerable<Entry> entries)
    {
        var lines = new List<string>();
        foreach (var (fingerprint, bundle, warnings) in entries)
        {
            var size = bundle.Size.ToString(CultureInfo.InvariantCulture);
            lines.Add(string.Join('\t', [bundle.Name, fingerprint, bundle.Hash.ToString(), size, .. bundle.Uses]));
            lines.AddRange(warnings.Select(warning => WarningPrefix + warning));
        }
        File.WriteAllLines(path, lines);
    }

    /// <summary>
    /// Hashes a bundle's inputs: its files and their siblings, the names of all other files (which references
    /// may resolve to), and the packer's own assemblies.
    /// </summary>
    public static string Fingerprint(IEnumerable<SourceFile> files, GameFiles game)
    {
        var text = new StringBuilder();
        // The packer, the engine, and the game's classes, which decide what is warned of.
        foreach (var type in (ReadOnlySpan<Type>)[typeof(PackState), typeof(BundleWriter), typeof(Brennik.AssetBundleManifestExtension)])
            text.Append(type.Module.ModuleVersionId).Append('\n');
        // Whole folders are hashed, because unpacked sidecar files affect others: texture settings, model buffers.
        foreach (var folder in files.Select(file => Path.GetDirectoryName(file.FullPath)!).Distinct())
        {
            foreach (var file in new DirectoryInfo(folder).EnumerateFiles().OrderBy(file => file.Name, StringComparer.Ordinal))
                text.Append($"{file.FullName}\t{file.Length}\t{file.LastWriteTimeUtc.Ticks}\n");
        }
        if (files.Any(file => Importers.For(file) is BakeImporter))
        {
            foreach (var input in game.All.Where(BakeImporter.IsInput))
                text.Append($"{File.GetLastWriteTimeUtc(input.FullPath).Ticks}\n");
        }
        foreach (var file in game.All)
            text.Append($"{file.Name}\t{file.Bundle}\n");
        return Hash128.Of(Encoding.UTF8.GetBytes(text.ToString())).ToString();
    }

    private static Dictionary<string, Entry> Load(string path)
    {
        var known = new Dictionary<string, Entry>();
        Entry? last = null;
        foreach (var line in File.Exists(path) ? File.ReadAllLines(path) : [])
        {
            if (line.StartsWith(WarningPrefix, StringComparison.Ordinal))
            {
                last?.Warnings.Add(line[WarningPrefix.Length..]);
                continue;
            }
            var parts = line.Split('\t');
            if (parts.Length >= 4 && Hash128.TryParse(parts[2], out var hash) && long.TryParse(parts[3], CultureInfo.InvariantCulture, out var size))
                known[parts[0]] = last = new Entry(parts[1], new PackedBundle(parts[0], hash, size, parts[4..]), []);
        }
        return known;
    }
}
