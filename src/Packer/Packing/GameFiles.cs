using System.Text;

namespace Packer;

/// <summary>All files of the game that are packed, and what they can be called in references.</summary>
public sealed class GameFiles : IDisposable
{
    /// <summary>The bundle of the assets that are available from start-up.</summary>
    public const string ProgramBundle = "program";

    /// <summary>Longer than any path can be.</summary>
    private const int MaxNameLength = 4096;

    private const string HasHash = "rename the file, since a # separates it from an object in it";

    private readonly NameIndex<SourceFile> index = new();
    private readonly Dictionary<string, SourceFile> byAssetName = [];
    private readonly Dictionary<string, List<SourceFile>> byFolder = [];
    private readonly SortedDictionary<string, List<SourceFile>> byBundle = new(StringComparer.Ordinal);
    private readonly SortedDictionary<string, List<SourceFile>> byScriptBundle = new(StringComparer.Ordinal);
    private readonly SortedDictionary<string, List<SourceFile>> byShader = new(StringComparer.Ordinal);
    private readonly Dictionary<SourceFile, Shader> shaders = [];

    public GameFiles(string folder, PackSettings settings)
    {
        Folder = Path.GetFullPath(folder);
        Settings = settings;
        var textureSettings = new List<SourceFile>();
        foreach (var name in Directory.EnumerateFiles(Folder, "*", SearchOption.AllDirectories)
            .Select(path => Path.GetRelativePath(Folder, path).Replace('\\', '/'))
            .Where(name => !name.Split('/').Any(part => part[0] == '.'))
            .Order(StringComparer.Ordinal))
        {
            if (PackSettings.IsBelow(name, settings.Scripts) && name.EndsWith(ScriptPacker.Extension, StringComparison.Ordinal))
            {
                var scripts = ScriptPacker.BundleOf(name[(settings.Scripts.Length + 1)..]);
                AddTo(byScriptBundle, scripts, new SourceFile(name, Path.Join(Folder, name), scripts));
            }
            var bundle = settings.Program.Any(folder => PackSettings.IsBelow(name, folder)) ? ProgramBundle : settings.BundleOf(name);
            if (bundle is null || Importers.IsHelper(name))
            {
                NoteLeftOut(name, bundle);
                if (bundle is not null && Path.GetFileName(name) == TextureSettingsFile.Name)
                    textureSettings.Add(new SourceFile(name, Path.Join(Folder, name), bundle));
                continue;
            }
            // The client parses its lists as space-separated ASCII, and some characters are reserved in URLs.
            if (!bundle.All(character => character is > ' ' and <= '~' && !"#%:?\\\"".Contains(character)))
                throw new PackException($"{Path.Join(Folder, name)}: its bundle can't be called '{bundle}': such names are ASCII without blanks and # % : ? \" \\");
            if (name.Any(char.IsControl))
                throw new PackException($"{Path.Join(Folder, name)}: its name has a line break or a tab");
            var file = new SourceFile(name, Path.Join(Folder, name), bundle);
            if (!byAssetName.TryAdd(file.AssetName, file))
                throw new PackException($"{file.FullPath}: there is another file whose name differs only in upper and lower case");
            if (name.Contains('#'))
                Warnings.Add($"{file.FullPath}: {HasHash}");
            index.Add(file.AssetName, file);
            AddTo(byFolder, file.Folder, file);
            AddTo(byBundle, bundle, file);
            if (file.Extension == ".shader")
                AddTo(byShader, ShaderParser.Parse(File.ReadAllText(file.FullPath), file.FullPath).Name, file);
        }
        if (settings.Download.FirstOrDefault(bundle => !byBundle.ContainsKey(bundle)) is { } unknown)
            throw new PackException($"{Path.Join(Folder, PackSettings.FileName)}: there is no bundle '{unknown}' to download, or it has no files");
        CheckBundleNames();
        foreach (var file in textureSettings)
            TextureSettingsFile.CheckNames(file, FilesIn(file.Folder), Warnings.Add);
        foreach (var name in byAssetName.Values.Where(static file => file.Extension == ".glsl").GroupBy(static file => Path.GetFileName(file.Name)))
        {
            if (name.Skip(1).FirstOrDefault() is { } second)
                Warnings.Add($"{second.FullPath}: shaders can't tell it from {name.First().Name}, since they include files by their names without folders");
        }
        // Scripts find shaders by their names alone.
        foreach (var (name, files) in byShader.Where(static shader => shader.Value.Count > 1))
            Warnings.Add($"{files[1].FullPath}: its shader is called '{name}', as the one in {files[0].Name}");
    }

    public string Folder { get; }

    public PackSettings Settings { get; }

    /// <summary>The names of all bundles but those of scripts, in ordinal order.</summary>
    public IEnumerable<string> Bundles => byBundle.Keys;

    /// <summary>What is wrong with the names of files, and which look like content but are not packed.</summary>
    public List<string> Warnings { get; } = [];

    public IEnumerable<SourceFile> Scripts => byScriptBundle.Values.SelectMany(static files => files);

    /// <summary>Whether a text could be the name of a file or shader.</summary>
    public static bool CanBeName(string text) => text.Length is > 0 and <= MaxNameLength && !text.Any(char.IsControl);

    public IReadOnlyList<SourceFile> FilesOf(string bundle) => byBundle.GetValueOrDefault(bundle) ?? byScriptBundle.GetValueOrDefault(bundle) ?? [];

    public IReadOnlyList<SourceFile> FilesIn(string folder) => byFolder.GetValueOrDefault(folder) ?? [];

    /// <summary>The file with this full name, ignoring a "#object" suffix.</summary>
    /// <exception cref="PackException">The file's own name has a "#".</exception>
    public SourceFile Get(string assetName) => byAssetName.GetValueOrDefault(StoredObject.Split(assetName).Asset)
        ?? throw new PackException($"{Path.Join(Folder, assetName[SourceFile.Root.Length..])}: {HasHash}");

    /// <summary>The file that a name means, as the game will resolve it, ignoring a "#object" suffix.</summary>
    /// <param name="link">The name.</param>
    /// <param name="bundle">The bundle of the file that contains it.</param>
    /// <param name="folder">The folder of that file.</param>
    /// <param name="rival">Another file that would fit as well, or null.</param>
    public SourceFile? Find(string link, string bundle, string folder, out SourceFile? rival) =>
        index.FindNear(StoredObject.Split(link).Asset, folder.Length == 0 ? SourceFile.Root : $"{SourceFile.Root}{folder}/", file => file.Bundle == bundle, out rival);

    /// <summary>The file whose shader a name means: one in the same folder, else one of the same bundle, else the first.</summary>
    public SourceFile? FindShader(string name, string bundle, string folder)
    {
        var files = FilesOfShader(name);
        return files.FirstOrDefault(file => file.Folder == folder) ?? files.FirstOrDefault(file => file.Bundle == bundle) ?? files.FirstOrDefault();
    }

    public IReadOnlyList<SourceFile> FilesOfShader(string name) => byShader.GetValueOrDefault(name) ?? [];

    /// <summary>The shader that a file holds. Main thread only.</summary>
    public Shader Load(SourceFile shader) =>
        shaders.TryGetValue(shader, out var known) ? known : shaders[shader] = Shader.Create(File.ReadAllText(shader.FullPath), shader.FullPath);

    /// <summary>Ends the shaders that were loaded, which the engine would find by their names otherwise.</summary>
    public void Dispose()
    {
        foreach (var shader in shaders.Values)
            EngineObject.DestroyNow(shader);
    }

    /// <summary>A hash of all names and of the bundles that they are in. As long as it is the same, each name means the same file.</summary>
    public string HashNames()
    {
        var text = new StringBuilder();
        foreach (var file in byBundle.Values.SelectMany(static files => files).Concat(Scripts))
            text.Append(file.Bundle).Append('\t').Append(file.Name).Append('\n');
        foreach (var (name, files) in byShader)
            text.Append(name).Append('\t').AppendJoin('\t', files.Select(static file => file.Name)).Append('\n');
        return Hash128.Of(text.ToString()).ToString();
    }

    private static void AddTo(IDictionary<string, List<SourceFile>> groups, string key, SourceFile file)
    {
        if (!groups.TryGetValue(key, out var files))
            groups[key] = files = [];
        files.Add(file);
    }

    /// <summary>On the server each bundle is a file of its name, which can't be a folder as well.</summary>
    private void CheckBundleNames()
    {
        foreach (var below in byBundle.Keys)
        {
            for (var end = below.LastIndexOf('/'); end > 0; end = below.LastIndexOf('/', end - 1))
            {
                if (below[..end] is not ProgramBundle and var above && byBundle.TryGetValue(above, out var files))
                    throw new PackException($"{files[0].FullPath}: its bundle '{above}' can't exist beside '{below}'; move it into a sub-folder");
            }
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
                Warnings.Add($"{path}: left out: .bin files are taken for buffers of glTF models; call it .bytes to pack it");
        }
        else if (PackSettings.IsBelow(name, Settings.Scripts))
        {
            if (extension != ".lua" && !Importers.IsHelper(name))
                Warnings.Add($"{path}: left out: only .lua files are packed from the script folder");
        }
        else if (!Importers.IsHelper(name) && !name.Split('/').Any(static folder => folder is "bin" or "obj"))
        {
            Warnings.Add($"{path}: left out: {PackSettings.FileName} names no bundle for its folder");
        }
    }
}
