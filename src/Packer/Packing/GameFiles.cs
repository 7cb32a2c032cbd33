using System.Collections.Concurrent;

namespace Packer;

/// <summary>All files of the game that are packed, and what they can be called in references.</summary>
public sealed class GameFiles
{
    /// <summary>The bundle of the assets that are available from start-up.</summary>
    public const string ProgramBundle = "program";

    private readonly NameIndex<SourceFile> index = new();
    private readonly HashSet<string> names = [];
    private readonly ConcurrentBag<(string Bundle, string Text)> warnings = [];

    public GameFiles(string folder, PackSettings settings)
    {
        Folder = Path.GetFullPath(folder);
        Settings = settings;
        foreach (var name in Directory.EnumerateFiles(Folder, "*", SearchOption.AllDirectories)
            .Select(path => Path.GetRelativePath(Folder, path).Replace('\\', '/'))
            .Where(name => !name.Split('/').Any(part => part[0] == '.'))
            .Order(StringComparer.Ordinal))
        {
            var bundle = settings.Program.Any(folder => PackSettings.IsBelow(name, folder)) ? ProgramBundle : settings.BundleOf(name);
            if (bundle is null || Importers.IsHelper(name))
            {
                NoteLeftOut(name, bundle);
                continue;
            }
            // The client parses its lists as space-separated ASCII, and some characters are reserved in URLs.
            if (!bundle.All(character => character is > ' ' and <= '~' && !"#%:?\\".Contains(character)))
                throw new PackException($"{Path.Join(Folder, name)}: its bundle can't be called '{bundle}': such names are ASCII without blanks and # % : ? \\");
            if (name.Any(char.IsControl))
                throw new PackException($"{Path.Join(Folder, name)}: its name has a line break or a tab");
            var file = new SourceFile(name, Path.Join(Folder, name), bundle);
            if (!names.Add(file.AssetName))
                throw new PackException($"{file.FullPath}: there is another file whose name differs only in upper and lower case");
            All.Add(file);
            index.Add(file.AssetName, file);
            if (file.Extension == ".shader")
                Shaders[ShaderParser.Parse(File.ReadAllText(file.FullPath), file.FullPath).Name] = file;
        }
        if (settings.Download.FirstOrDefault(bundle => !All.Exists(file => file.Bundle == bundle)) is { } unknown)
            throw new PackException($"{Path.Join(Folder, PackSettings.FileName)}: there is no bundle '{unknown}' to download");
        CheckBundleNames();
    }

    public string Folder { get; }

    public PackSettings Settings { get; }

    public List<SourceFile> All { get; } = [];

    /// <summary>Warnings about files that look like content but are not packed.</summary>
    public List<string> LeftOut { get; } = [];

    /// <summary>The shader files by the names of their shaders.</summary>
    public Dictionary<string, SourceFile> Shaders { get; } = [];

    /// <summary>What this run has baked, kept so that checking references to it doesn't bake it again.</summary>
    internal Dictionary<SourceFile, IReadOnlyList<ImportedObject>> Baked { get; } = [];

    /// <summary>Records a warning about a file, which is still packed.</summary>
    public void Warn(SourceFile file, int? line, string problem) =>
        warnings.Add((file.Bundle, line is null ? $"{file.FullPath}: {problem}" : $"{file.FullPath}:{line}: {problem}"));

    /// <summary>The warnings about a bundle's files, each once.</summary>
    public string[] WarningsOf(string bundle) =>
        [.. warnings.Where(warning => warning.Bundle == bundle).Select(warning => warning.Text).Distinct().Order(StringComparer.Ordinal)];

    /// <summary>Resolves a reference as the game will, ignoring a "#object" suffix.</summary>
    public SourceFile? Find(string link)
    {
        var hash = link.IndexOf('#');
        return index.Find(hash < 0 ? link : link.AsSpan(0, hash));
    }

    /// <summary>On the server each bundle is a file of its name, which can't be a folder as well.</summary>
    private void CheckBundleNames()
    {
        var firstFiles = All.DistinctBy(static file => file.Bundle).Where(static file => file.Bundle != ProgramBundle).ToList();
        foreach (var file in firstFiles)
        {
            if (firstFiles.Find(other => other != file && PackSettings.IsBelow(other.Bundle, file.Bundle)) is { } below)
                throw new PackException($"{file.FullPath}: its bundle '{file.Bundle}' can't exist beside '{below.Bundle}'; move it into a sub-folder");
        }
    }

    private void NoteLeftOut(string name, string? bundle)
    {
        var path = Path.Join(Folder, name);
        var extension = Path.GetExtension(name);
        if (PackSettings.IsBelow(name, Settings.Files))
            return;
        if (bundle is not null)
        {
            if (extension == ".bin" && Directory.GetFiles(Path.GetDirectoryName(path)!, "*.gltf").Length == 0)
                LeftOut.Add($"{path}: left out: .bin files are taken for buffers of glTF models; call it .bytes to pack it");
        }
        else if (PackSettings.IsBelow(name, Settings.Scripts))
        {
            if (extension != ".lua" && !Importers.IsHelper(name))
                LeftOut.Add($"{path}: left out: only .lua files are packed from the script folder");
        }
        else if (!Importers.IsHelper(name) && !name.Split('/').Any(static folder => folder is "bin" or "obj"))
        {
            LeftOut.Add($"{path}: left out: {PackSettings.FileName} names no bundle for its folder");
        }
    }
}
