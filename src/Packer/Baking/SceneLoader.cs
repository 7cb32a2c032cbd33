using SrpEngine.Terrain;

namespace Packer;

/// <summary>
/// Reads a scene with its prefabs, meshes, materials and terrains, as the game will. Textures are placeholders named by their links;
/// other assets stay null. Main thread only.
/// </summary>
internal sealed class SceneLoader(BundleInputs inputs)
{
    private readonly Dictionary<SourceFile, IReadOnlyList<ImportedObject>> imports = [];
    private readonly Dictionary<ImportedObject, EngineObject?> loaded = [];
    private readonly Dictionary<string, Texture2D> textures = [];

    /// <summary>The texels of textures, as long as memory isn't short.</summary>
    private readonly Dictionary<string, WeakReference<ImageData>> images = [];

    /// <param name="name">The scene's name.</param>
    /// <param name="from">The file that is baked.</param>
    /// <returns>The scene's roots, all inert.</returns>
    public IReadOnlyList<GameObject> Load(string name, SourceFile from)
    {
        if (inputs.Resolve(name, from) is not { Extension: ".scene" } scene)
            throw new PackException($"{from.FullPath}: there is no scene '{name}'");
        try
        {
            return HierarchyReader.ReadScene(Import(scene)[0].Content, new Source(scene, this));
        }
        catch (InvalidDataException e)
        {
            throw new PackException($"{scene.FullPath}: {e.Message}");
        }
    }

    /// <summary>What the game will draw in place of a placeholder; null if the file gives no plain texture.</summary>
    /// <param name="texture">The placeholder.</param>
    /// <param name="from">The file that is baked.</param>
    public ImageData? ReadTexels(Texture2D texture, SourceFile from)
    {
        if (images.TryGetValue(texture.Name, out var known) && known.TryGetTarget(out var image))
            return image;
        if (inputs.Find(texture.Name, from) is not { } file)
            return null;
        inputs.DependOn(file.FullPath);
        // Models stay imported. All the images of a map would take gigabytes.
        var objects = Importers.For(file) is TextureImporter importer ? importer.Import(file, inputs) : Import(file);
        if (FindPart(objects, "texture", texture.Name) is not { } stored)
            return null;
        image = TextureAssetKind.Unpack(stored.Content).Image;
        images[texture.Name] = new WeakReference<ImageData>(image);
        return image;
    }

    /// <summary>The shader of the game that a file means by its name, else a built-in one.</summary>
    public Shader? FindShader(string name, SourceFile from) => inputs.FindShader(name, from) is { } file ? inputs.Load(file) : Shader.Find(name);

    private IReadOnlyList<ImportedObject> Import(SourceFile file)
    {
        if (imports.TryGetValue(file, out var objects))
            return objects;
        inputs.DependOn(file.FullPath);
        return imports[file] = Importers.For(file).Import(file, inputs);
    }

    private EngineObject? Find(string link, Type type, SourceFile from)
    {
        if (inputs.Find(link, from) is not { } file)
            return null;
        if (type == typeof(Texture) || type == typeof(Texture2D))
        {
            var name = StoredObject.Split(link).Part is { } part ? $"{file.AssetName}#{part}" : file.AssetName;
            // A terrain takes its heights from an image.
            var image = from.Extension == ".asset" && Importers.For(file) is TextureImporter importer ? importer.ReadTexels(file, inputs) : null;
            return textures.TryGetValue(name, out var texture) && image is null ? texture : textures[name] = Texture2D.Placeholder(name, image);
        }
        if (KindOf(type) is not { } kind || file.Extension is not (".prefab" or ".glb" or ".gltf" or ".mat" or ".asset"))
            return null;
        if (FindPart(Import(file), kind, link) is not { } stored)
            return null;

        // The null entry ends the recursion of a file that refers to itself.
        if (loaded.TryAdd(stored, null))
            loaded[stored] = Create(stored, new Source(file, this));
        return loaded[stored];
    }

    /// <summary>The object of a kind that a link means: the one behind its "#", or the first.</summary>
    private static ImportedObject? FindPart(IEnumerable<ImportedObject> objects, string kind, string link)
    {
        var part = StoredObject.Split(link).Part;
        return objects.FirstOrDefault(item => item.Kind == kind && (part is null || item.Name.Equals(part, StringComparison.OrdinalIgnoreCase)));
    }

    private static string? KindOf(Type type) =>
        type == typeof(Mesh) ? "mesh" : type == typeof(Material) ? "material" : type == typeof(GameObject) ? "template" : type == typeof(SRPTerrainData) ? "data" : null;

    private static EngineObject Create(ImportedObject stored, Source source)
    {
        if (stored.Kind == "template")
            return HierarchyReader.ReadPrefab(stored.Content, source);
        if (stored.Kind == "data")
            return new DataAssetReader(stored.Content, source).Read();
        EngineObject asset = stored.Kind == "mesh" ? SavedData.Read<StoredMesh>(stored.Content).ToMesh() : new MaterialReader(stored.Content, source).Read();
        asset.Name = stored.Name;
        return asset;
    }

    /// <summary>It reports no problems: <see cref="DataCheck"/> does, when the files themselves are packed.</summary>
    private sealed class Source(SourceFile file, SceneLoader loader) : PackerSource(file)
    {
        protected override EngineObject? FindAsset(string link, Type type, int offset) => loader.Find(link, type, File);

        public override Shader? FindShader(string name) => loader.FindShader(name, File);

        public override void Report(int offset, string problem)
        {
        }
    }
}
