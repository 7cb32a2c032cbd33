using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>The shaders and includes embedded in the program's assemblies, each under the path of its source file.</summary>
public static class ShaderLibrary
{
    private const string Prefix = "Shaders/";

    private static readonly List<Assembly> Assemblies = [typeof(ShaderLibrary).Assembly];

    /// <summary>What <see cref="Include"/> has found: each variant of a shader asks for the same dozen files.</summary>
    private static readonly ConcurrentDictionary<string, string?> Includes = new();

    private static List<EmbeddedFile>? files;
    private static Dictionary<string, EmbeddedFile>? byShaderName;

    private static List<EmbeddedFile> Files => files ??= [.. Assemblies.SelectMany(FilesOf)];

    private static Dictionary<string, EmbeddedFile> ByShaderName => byShaderName ??= IndexShaders();

    /// <summary>Registers the resources of an assembly whose names begin with "Shaders/".</summary>
    public static void Add(Assembly assembly)
    {
        if (Assemblies.Contains(assembly))
            return;
        Assemblies.Add(assembly);
        files = null;
        byShaderName = null;
        Includes.Clear();
    }

    /// <summary>The names of all embedded shaders, without the compute shaders.</summary>
    internal static IEnumerable<string> ShaderNames => ByShaderName.Where(static entry => !entry.Value.IsCompute).Select(static entry => entry.Key);

    /// <summary>Creates the embedded shader with this name, or returns null.</summary>
    internal static Shader? Find(string name)
    {
        if (!ByShaderName.TryGetValue(name, out var file) || file.IsCompute)
            return null;
        var shader = Shader.Create(file.Read(), file.Path);
        shader.HideFlags = HideFlags.DontUnload;
        return shader;
    }

    /// <summary>The parsed file of the embedded shader or compute shader with this name, or null. May be called on any thread.</summary>
    internal static ShaderFile? Parse(string name) => ByShaderName.TryGetValue(name, out var file) ? ShaderParser.Parse(file.Read(), file.Path) : null;

    /// <summary>The source and path of the compute shader with this name, or null.</summary>
    internal static (string Text, string File)? FindCompute(string name) =>
        ByShaderName.TryGetValue(name, out var file) && file.IsCompute ? (file.Read(), file.Path) : null;

    /// <summary>The source of the include whose path ends with this name, or null. An ambiguous name gives a compile error.</summary>
    internal static string? Include(string name) => Includes.GetOrAdd(name, static name =>
    {
        var matches = Files.FindAll(file => file.Path == name || file.Path.EndsWith("/" + name, StringComparison.Ordinal));
        return matches.Count switch
        {
            0 => null,
            1 => matches[0].Read(),
            _ => $"#error \"{name}\" is ambiguous, add a folder: {string.Join(", ", matches.Select(static file => file.Path))}",
        };
    });

    private static IEnumerable<EmbeddedFile> FilesOf(Assembly assembly) => assembly.GetManifestResourceNames()
        .Where(static resource => resource.StartsWith(Prefix, StringComparison.Ordinal))
        .Select(resource => new EmbeddedFile(assembly, resource));

    private static Dictionary<string, EmbeddedFile> IndexShaders()
    {
        var index = new Dictionary<string, EmbeddedFile>();
        foreach (var file in Files.Where(static file => file.IsCompute || file.Path.EndsWith(".shader", StringComparison.Ordinal)))
        {
            var name = ShaderParser.ReadName(file.Read());
            if (!index.TryAdd(name, file))
                Log.Error($"{file.Path} is ignored: {index[name].Path} already defines the shader \"{name}\".");
        }

        return index;
    }

    private sealed record EmbeddedFile(Assembly Assembly, string Resource)
    {
        private string? text;

        public string Path { get; } = Resource[Prefix.Length..].Replace('\\', '/');

        public bool IsCompute => Path.EndsWith(".compute", StringComparison.Ordinal);

        public string Read() => text ??= ReadResource();

        private string ReadResource()
        {
            using var reader = new StreamReader(Assembly.GetManifestResourceStream(Resource)!);
            return reader.ReadToEnd();
        }
    }
}
