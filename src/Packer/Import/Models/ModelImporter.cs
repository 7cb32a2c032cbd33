using System.Numerics;
using System.Runtime.CompilerServices;
using SharpGLTF.Schema2;

namespace Packer;

/// <summary>
/// glTF models: the node hierarchy as a prefab, each mesh with a submesh for each material, skins and animation clips. A material
/// called "wood" is the game's file "wood.mat" if there is one, and is converted otherwise.
/// </summary>
public sealed class ModelImporter : Importer
{
    public override IReadOnlyList<string> Kinds { get; } = ["template", "mesh", "animation", "material", "texture"];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, GameFiles game)
    {
        try
        {
            // Strict validation refuses common flaws, such as bone weights that don't add up to exactly 1.
            var model = ModelRoot.Load(file.FullPath, new ReadSettings { Validation = SharpGLTF.Validation.ValidationMode.TryFix });
            return Convert(model, file, game);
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
        return duplicates == 0 ? name : $"{name} {duplicates + 1}";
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

    private static List<ImportedObject> Convert(ModelRoot model, SourceFile file, GameFiles game)
    {
        void Warn(string problem) => game.Warn(file, null, problem);
        var scene = model.DefaultScene ?? model.LogicalScenes.FirstOrDefault() ?? throw new InvalidDataException("it has no scene");
        var nodes = new ModelNodes(scene, file.Title);
        var materials = new ModelMaterials(file, game);
        var hierarchy = new ModelHierarchy(file, nodes, materials);
        List<ImportedObject> objects = [new("template", file.Title, hierarchy.Write(), hierarchy.Links)];
        foreach (var mesh in model.LogicalMeshes.Where(mesh => mesh.Primitives.Count > 0))
            objects.Add(new ImportedObject("mesh", NameOf(mesh), SavedData.Write(ModelMesh.Convert(mesh, Warn)), []));
        foreach (var animation in model.LogicalAnimations)
        {
            var clip = ModelClip.Convert(animation, nodes, Warn);
            objects.Add(new ImportedObject("animation", NameOf(animation, model.LogicalAnimations, "Clip"), SavedData.Write(clip), []));
        }

        objects.AddRange(materials.Objects);
        if (model.LogicalCameras.Count > 0)
            Warn("its cameras are left out");
        if (model.ExtensionsUsed.Any())
            Warn($"these extensions are ignored: {string.Join(", ", model.ExtensionsUsed.Order(StringComparer.Ordinal))}");
        return objects;
    }
}
