using System.Numerics;
using SharpGLTF.Schema2;

namespace Packer;

/// <summary>
/// glTF models: each mesh with a submesh for each material, and the node hierarchy as a prefab. A material called "wood" is the
/// game's file "wood.mat".
/// </summary>
public sealed class ModelImporter : Importer
{
    public override IReadOnlyList<string> Kinds { get; } = ["template", "mesh"];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, GameFiles game)
    {
        ModelRoot model;
        try
        {
            model = ModelRoot.Load(file.FullPath);
        }
        catch (Exception e) when (e is IOException or SharpGLTF.Validation.ModelException or System.Text.Json.JsonException)
        {
            throw new PackException($"{file.FullPath}: the model can't be read: {e.Message}");
        }
        var meshes = model.LogicalMeshes.Where(mesh => mesh.Primitives.Count > 0)
            .Select(mesh => new ImportedObject("mesh", NameOf(mesh), SavedData.Write(Convert(mesh, file, game)), []))
            .ToList();
        var tree = new ModelHierarchy(file, game);
        var prefab = tree.Write(model.DefaultScene ?? model.LogicalScenes[0]);
        return [new ImportedObject("template", file.Title, prefab, tree.Links), .. meshes];
    }

    private static StoredMesh Convert(SharpGLTF.Schema2.Mesh mesh, SourceFile file, GameFiles game)
    {
        var converted = ModelMesh.Convert(mesh);
        converted.Complete();
        if (converted.IsInsideOut())
            game.Warn(file, null, $"the triangles of '{mesh.Name}' face away from their normals, so it shows its inside");
        return converted;
    }

    /// <summary>Meshes may lack a name or share one.</summary>
    internal static string NameOf(SharpGLTF.Schema2.Mesh mesh)
    {
        var name = string.IsNullOrEmpty(mesh.Name) ? "Mesh" : mesh.Name;
        var duplicates = mesh.LogicalParent.LogicalMeshes.Take(mesh.LogicalIndex).Count(other => other.Name == mesh.Name);
        return duplicates == 0 ? name : $"{name} {duplicates + 1}";
    }

    /// <summary>glTF is right-handed; mirroring x also flips rotations and triangle winding.</summary>
    internal static Vector3 Mirror(Vector3 v) => new(-v.X, v.Y, v.Z);

    internal static Quaternion Mirror(Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);
}
