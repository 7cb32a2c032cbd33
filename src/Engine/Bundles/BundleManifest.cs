using System.Text;

namespace Engine;

/// <summary>Names all bundles of a build, with the hash and the dependencies of each.</summary>
[ScriptType("Engine.BundleManifest")]
public sealed class BundleManifest : EngineObject
{
    /// <summary>The name under which the manifest is stored in its bundle.</summary>
    public const string AssetName = "AssetBundleManifest";

    private readonly Dictionary<string, (Hash128 Hash, string[] Dependencies)> entries = new(StringComparer.Ordinal);

    /// <param name="bundles">Name, hash and transitive dependencies, in the order that the manifest keeps.</param>
    public BundleManifest(IEnumerable<(string Name, Hash128 Hash, string[] Dependencies)> bundles)
    {
        Name = AssetName;
        var names = new List<string>();
        foreach (var (name, hash, dependencies) in bundles)
        {
            names.Add(name);
            entries[name] = (hash, dependencies);
        }
        AllBundles = names;
    }

    [ScriptMember] public IReadOnlyList<string> AllBundles { get; }

    /// <summary>The bundles that come in several variants. The packer produces no variants.</summary>
    [ScriptMember] public IReadOnlyList<string> AllBundlesWithVariants { get; } = [];

    /// <summary>The bundle's hash, or zero for a bundle that isn't listed.</summary>
    [ScriptMember] public Hash128 GetHash(string bundle) => entries.TryGetValue(bundle, out var entry) ? entry.Hash : default;

    /// <summary>The transitive dependencies of a bundle, without the bundle itself and without duplicates.</summary>
    [ScriptMember] public string[] GetAllDependencies(string bundle) => entries.TryGetValue(bundle, out var entry) ? [.. entry.Dependencies] : [];

    /// <summary>The serialized form: a line "name hash dependency dependency…" for each bundle, tabs between.</summary>
    public byte[] ToBytes()
    {
        var text = new StringBuilder();
        foreach (var name in AllBundles)
        {
            var (hash, dependencies) = entries[name];
            text.AppendJoin('\t', [name, hash.ToString(), .. dependencies]).Append('\n');
        }
        return Encoding.UTF8.GetBytes(text.ToString());
    }

    /// <summary>Whether a file is a bundle with a manifest that can be read. Thread-safe.</summary>
    public static bool IsIn(string path)
    {
        try
        {
            using var archive = Archive.Open(path);
            var entry = BundleContents.Read(archive).Lines.FirstOrDefault(static line => line.Kind == "manifest").Entry;
            return entry is not null && !ReferenceEquals(Parse(archive.Read(entry)), null);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <exception cref="InvalidDataException">A line has no valid hash.</exception>
    internal static BundleManifest Parse(byte[] content)
    {
        // A field of one byte becomes a string and its slot in an array.
        const long bytesPerField = 64;
        UnpackLimit.Check((content.AsSpan().Count((byte)'\t') + content.AsSpan().Count((byte)'\n')) * bytesPerField);
        return new BundleManifest(Encoding.UTF8.GetString(content).Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line =>
        {
            var parts = line.Split('\t');
            return parts.Length >= 2 && Hash128.TryParse(parts[1], out var hash)
                ? (parts[0], hash, parts[2..])
                : throw new InvalidDataException($"the manifest line '{line}' has no valid hash");
        }));
    }
}
