using System.Text.Json;

namespace Packer;

/// <summary>How a game's files are divided into bundles: the file "pack.json" in its folder.</summary>
public sealed class PackSettings
{
    public const string FileName = "pack.json";

    private static readonly JsonSerializerOptions Options = new()
    {
        PropertyNameCaseInsensitive = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        RespectNullableAnnotations = true,
        UnmappedMemberHandling = System.Text.Json.Serialization.JsonUnmappedMemberHandling.Disallow,
    };

    /// <summary>The name of the bundle that holds the manifest.</summary>
    public string Manifest { get; init; } = "AssetBundle";

    /// <summary>
    /// A folder or file ("" for the whole game), and the bundle that it goes into. The longest entry that fits a file counts. A
    /// bundle name that ends in "/*" makes a bundle of each sub-folder.
    /// </summary>
    public Dictionary<string, string> Bundles { get; init; } = [];

    /// <summary>Bundles that don't come with the program: players download them.</summary>
    public string[] Download { get; init; } = [];

    /// <summary>The folders whose assets the program has from its start on, outside the manifest.</summary>
    public string[] Program { get; init; } = ["program"];

    /// <summary>The folder of scripts. Each of its sub-folders becomes a script bundle.</summary>
    public string Scripts { get; init; } = "lua";

    /// <summary>The folder whose files come with the program as they are.</summary>
    public string Files { get; init; } = "files";

    /// <exception cref="PackException">The file is missing or can't be read.</exception>
    public static PackSettings Load(string gameFolder)
    {
        var path = Path.Join(gameFolder, FileName);
        if (!File.Exists(path))
            throw new PackException($"{path} is missing: it says which folder goes into which bundle");
        var settings = Read<PackSettings>(path) ?? throw new PackException($"{path}:1: it has to be an object in braces");
        return settings.Bundles.Values.Concat(settings.Download).Concat(settings.Program).Contains(null!)
            ? throw new PackException($"{path}: null stands where the name of a bundle or folder belongs")
            : settings;
    }

    /// <summary>Reads the settings that a JSON file of the game holds.</summary>
    /// <exception cref="PackException">The file can't be read.</exception>
    internal static T? Read<T>(string path)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllText(path), Options);
        }
        catch (JsonException e)
        {
            throw new PackException($"{path}:{e.LineNumber + 1}: {e.Message.Split(" Path:")[0]}");
        }
    }

    /// <summary>The bundle of a file, or null if it isn't packed.</summary>
    public string? BundleOf(string name)
    {
        var folder = Bundles.Keys.Where(folder => IsBelow(name, folder)).MaxBy(folder => folder.Length);
        if (folder is null)
            return null;
        var bundle = Bundles[folder];
        if (!bundle.EndsWith("/*", StringComparison.Ordinal))
            return bundle.ToLowerInvariant();
        var rest = name[folder.Length..].Trim('/').Split('/');
        return (rest.Length > 1 ? $"{bundle[..^1]}{rest[0]}" : bundle[..^2]).ToLowerInvariant();
    }

    public static bool IsBelow(string name, string folder) =>
        name.StartsWith(folder, StringComparison.Ordinal) && (folder.Length == 0 || name.Length == folder.Length || name[folder.Length] == '/');
}
