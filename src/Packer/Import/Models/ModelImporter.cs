using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using SharpGLTF.Schema2;

namespace Packer;

/// <summary>
/// glTF models: the node hierarchy as a prefab, each mesh with a submesh for each material, skins and animation clips. A material
/// called "wood" is the game's file "wood.mat" if there is one, and is converted otherwise.
/// </summary>
public sealed class ModelImporter : Importer
{
    public override IReadOnlyList<string> Kinds { get; } = ["template", "mesh", "animation", "material", "texture"];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, BundleInputs inputs)
    {
        try
        {
            // Strict validation refuses common flaws, such as bone weights that don't add up to exactly 1.
            var context = ReadContext.Create(name => Read(Path.Join(Path.GetDirectoryName(file.FullPath), name), inputs));
            context.Validation = SharpGLTF.Validation.ValidationMode.TryFix;
            context.JsonPreprocessor = RefuseCompression;
            var model = context.ReadSchema2(Path.GetFileName(file.FullPath));
            return Convert(model, file, inputs);
        }
        catch (Exception e) when (e is IOException or SharpGLTF.Validation.ModelException or System.Text.Json.JsonException
            or ArgumentException or InvalidOperationException or NotSupportedException or InvalidDataException)
        {
            throw new PackException($"{file.FullPath}: the model can't be read: {e.Message}");
        }
    }

    /// <summary>The name of a mesh, clip or material within its file, where they may lack a name or share one.</summary>
    internal static string NameOf<T>(T item, IReadOnlyList<T> all, string fallback) where T : LogicalChildOfRoot
    {
        var name = string.IsNullOrEmpty(item.Name) ? fallback : item.Name;
        var duplicates = all.Take(item.LogicalIndex).Count(other => string.Equals(other.Name, item.Name, StringComparison.OrdinalIgnoreCase));
        if (duplicates == 0)
            return name;
        var numbered = $"{name} {duplicates + 1}";
        return all.Any(other => string.Equals(other.Name, numbered, StringComparison.OrdinalIgnoreCase)) ? $"{numbered}-{item.LogicalIndex}" : numbered;
    }

    internal static string NameOf(SharpGLTF.Schema2.Mesh mesh) => NameOf(mesh, mesh.LogicalParent.LogicalMeshes, "Mesh");

    /// <summary>glTF is right-handed; mirroring x also flips rotations and triangle winding.</summary>
    internal static Vector3 Mirror(Vector3 v) => new(-v.X, v.Y, v.Z);

    internal static Quaternion Mirror(Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);

    internal static Matrix4 Mirror(Matrix4x4 m)
    {
        var flip = Matrix4x4.CreateScale(-1f, 1f, 1f);
        return Unsafe.BitCast<Matrix4x4, Matrix4>(flip * m * flip);
    }

    private static string RefuseCompression(string json)
    {
        var required = JsonNode.Parse(json)?["extensionsRequired"]?.AsArray().Select(static name => (string?)name) ?? [];
        return required.FirstOrDefault(static name => name?.EndsWith("_compression", StringComparison.Ordinal) == true) is { } compression
            ? throw new NotSupportedException($"it is compressed; export it without {compression}") : json;
    }

    /// <summary>Reads the model's file or another one that it names as a URI, where a blank is %20: its buffers and images.</summary>
    private static ArraySegment<byte> Read(string path, BundleInputs inputs)
    {
        path = File.Exists(path) ? path : Uri.UnescapeDataString(path);
        inputs.DependOn(path);
        return File.ReadAllBytes(path);
    }

    private static List<ImportedObject> Convert(ModelRoot model, SourceFile file, BundleInputs inputs)
    {
        void Warn(string problem) => inputs.Warn(file, null, problem);
        var scene = model.DefaultScene ?? model.LogicalScenes.FirstOrDefault() ?? throw new InvalidDataException("it has no scene");
        var nodes = new ModelNodes(scene, file.Title);
        var materials = new ModelMaterials(file, inputs);
        var hierarchy = new ModelHierarchy(file, nodes, materials);
        List<ImportedObject> objects = [new("template", file.Title, hierarchy.Write(), hierarchy.Links)];
        foreach (var mesh in model.LogicalMeshes.Where(mesh => mesh.Primitives.Count > 0))
            objects.Add(new ImportedObject("mesh", NameOf(mesh), SavedData.Write(ModelMesh.Convert(mesh, nodes.Turn, Warn)), []));
        foreach (var animation in model.LogicalAnimations)
        {
            var clip = ModelClip.Convert(animation, nodes, Warn);
            objects.Add(new ImportedObject("animation", NameOf(animation, model.LogicalAnimations, "Clip"), SavedData.Write(clip), []));
        }

        objects.AddRange(materials.Objects);
        if (model.LogicalCameras.Count > 0)
            Warn("its cameras are left out");
        if (model.LogicalScenes.Count > 1)
            Warn("only its default scene is imported");
        var ignored = model.ExtensionsUsed.Except(["KHR_mesh_quantization", "KHR_texture_transform"]).Order(StringComparer.Ordinal).ToArray();
        if (ignored.Length > 0)
            Warn($"these extensions are ignored: {string.Join(", ", ignored)}");
        return objects;
    }
}
