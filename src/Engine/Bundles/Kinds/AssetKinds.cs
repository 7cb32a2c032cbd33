/*
 * Maps the kind names of a bundle's table of contents to the loaders of their objects. Most
 * loaders are a generic kind with a small function; the others have a class of their own.
 * Functions that look up other assets are given to MainThreadAssetKind, which runs them in its
 * creation step. Both shader kinds get their code through ReadShader, which registers the include
 * files on the way.
 */
namespace Engine;

/// <summary>All kinds of assets that a bundle can hold.</summary>
internal static class AssetKinds
{
    /// <summary>
    /// A name may occur only once: ToDictionary throws on a duplicate, and Find would then fail
    /// with a TypeInitializationException.
    /// </summary>
    private static readonly Dictionary<string, AssetKind> ByName = new AssetKind[]
    {
        new WorkerAssetKind<TextAsset>("text", static (content, _) => new TextAsset(content)),
        new WorkerAssetKind<BundleManifest>("manifest", static (content, _) => BundleManifest.Parse(content)),
        new WorkerAssetKind<AudioClip>("sound", static (content, source) => AudioClip.Read(source.ObjectName, content)),
        new WorkerAssetKind<VideoClip>("video", static (content, source) => new VideoClip(source.ObjectName, content)),
        new WorkerAssetKind<Font>("font", static (content, _) => new Font(content)),
        new AnimationClipAssetKind(),
        new MainThreadAssetKind<DataAsset>("data", static (content, source) => new DataAssetReader(content, source).Read()),
        new MainThreadAssetKind<Material>("material", static (content, source) => new MaterialReader(content, source).Read()),
        // Files call a prefab a template, here and where a scene places one.
        new MainThreadAssetKind<GameObject>("template", HierarchyReader.ReadPrefab),
        new MainThreadAssetKind<SceneAsset>("scene", static (content, source) => new StoredScene(content, source)),
        new MainThreadAssetKind<Shader>("shader", static (content, source) => Shader.Create(ReadShader(content, source), source.AssetName)),
        new MainThreadAssetKind<ComputeShader>("compute", static (content, source) => ComputeShader.Create(ReadShader(content, source), source.AssetName)),
        new TextureAssetKind(),
        new CubemapAssetKind(),
        new Texture3DAssetKind(),
        new SpriteAssetKind(),
        new MeshAssetKind(),
    }.ToDictionary(kind => kind.Name);

    /// <summary>
    /// Null for a name that isn't in the table. Case matters: "Font" doesn't find "font".
    /// </summary>
    public static AssetKind? Find(string name) => ByName.GetValueOrDefault(name);

    /// <summary>The code of a shader file. What it includes are text assets that it refers to.</summary>
    private static string ReadShader(byte[] content, AssetSource source)
    {
        // Includes are registered before the code is returned, and so before Create sees it. Their
        // key is the file name alone: the link "shaders/lib/noise.hlsl" is added as "noise.hlsl".
        foreach (var link in source.Links)
        {
            // A link that yields no text asset is passed over without an error.
            if (source.Find<TextAsset>(link) is { } include)
                ShaderIncludes.Add(Path.GetFileName(link), include.Text);
        }
        return TextAsset.Read(content);
    }
}
