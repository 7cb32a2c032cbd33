/*
 * Loads shaders and include texts from the resources embedded in the engine's assembly. Find goes
 * by the name declared inside a shader, Load by file name, and both end in Create, while Include
 * returns bare text, or null if there is no such resource.
 */
namespace Engine;

/// <summary>The shader files that are part of the engine.</summary>
internal static class BuiltInShaders
{
    private const string Folder = "Engine.Shaders.";

    private static Dictionary<string, string>? filesByName;

    /// <summary>The engine's own shader with this name, or none.</summary>
    public static Shader? Find(string shader)
    {
        // The first call parses every embedded shader to learn its name; two with the same name
        // would make ToDictionary throw.
        filesByName ??= typeof(BuiltInShaders).Assembly.GetManifestResourceNames()
            .Where(name => name.StartsWith(Folder, StringComparison.Ordinal) && name.EndsWith(".shader", StringComparison.Ordinal))
            .ToDictionary(name => ShaderParser.Parse(Read(name)!, name).Name, name => name);
        return filesByName.TryGetValue(shader, out var file) ? Create(file) : null;
    }

    public static Shader Load(string file) => Create($"{Folder}{file}.shader");

    public static string? Include(string name) => Read(Folder + name);

    private static Shader Create(string resource)
    {
        // The second argument drops the folder: "Engine.Shaders.A.shader" becomes "A.shader".
        var shader = Shader.Create(Read(resource)!, resource[Folder.Length..]);
        shader.HideFlags = HideFlags.DontUnload;
        return shader;
    }

    private static string? Read(string resource)
    {
        using var stream = typeof(BuiltInShaders).Assembly.GetManifestResourceStream(resource);
        if (stream is null)
            return null;
        using var reader = new StreamReader(stream);
        return reader.ReadToEnd();
    }
}
