using System.Reflection;

namespace Engine;

/// <summary>The shader files that lie in the program itself: the engine's, and those of other assemblies that join in.</summary>
public static class ShaderLibrary
{
    private const string Folder = "Shaders/";

    private static readonly List<Assembly> Homes = [typeof(ShaderLibrary).Assembly];
    private static Dictionary<string, string>? filesByName;

    private static Dictionary<string, string> Files => filesByName ??= Homes
        .SelectMany(static home => home.GetManifestResourceNames())
        .Where(static name => name.StartsWith(Folder, StringComparison.Ordinal) && Path.GetExtension(name) is ".shader" or ".compute")
        .ToDictionary(static name => ShaderParser.Parse(Read(name)!, name).Name, static name => name);

    /// <summary>Lets shaders and includes embedded in an assembly be found by name. Their resource names begin with "Shaders/".</summary>
    public static void Add(Assembly home)
    {
        if (Homes.Contains(home))
            return;
        Homes.Add(home);
        filesByName = null;
    }

    /// <summary>The shader with this name, or none.</summary>
    internal static Shader? Find(string shader) => Files.TryGetValue(shader, out var file) ? Create(file) : null;

    internal static Shader Load(string file) => Create($"{Folder}{file}.shader");

    internal static string? Include(string name) => Read(Folder + name);

    /// <summary>Text and file name of the compute shader with this name.</summary>
    internal static (string Text, string File)? FindCompute(string shader) =>
        Files.TryGetValue(shader, out var file) ? (Read(file)!, file[Folder.Length..]) : null;

    private static Shader Create(string resource)
    {
        var shader = Shader.Create(Read(resource)!, resource[Folder.Length..]);
        shader.HideFlags = HideFlags.DontUnload;
        return shader;
    }

    private static string? Read(string resource)
    {
        foreach (var home in Homes)
        {
            using var stream = home.GetManifestResourceStream(resource);
            if (stream is null)
                continue;
            using var reader = new StreamReader(stream);
            return reader.ReadToEnd();
        }
        return null;
    }
}
