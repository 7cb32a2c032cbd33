using SharpGLTF.Schema2;

namespace Packer;

/// <summary>Writes the nodes of a model as a prefab.</summary>
internal sealed class ModelHierarchy(SourceFile file, GameFiles game)
{
    private readonly DataWriter writer = new();
    private readonly SortedSet<string> links = new(StringComparer.Ordinal);

    /// <summary>Full names of the meshes and materials.</summary>
    public IReadOnlyList<string> Links => [.. links];

    public byte[] Write(SharpGLTF.Schema2.Scene scene)
    {
        var roots = scene.VisualChildren.ToArray();
        if (roots.Length == 1)
        {
            Write(roots[0], file.Title);
            return writer.ToBytes();
        }
        var start = writer.BeginObject();
        Member("name", () => writer.String(file.Title));
        Children(roots);
        writer.EndObject(start);
        return writer.ToBytes();
    }

    private void Write(Node node, string name)
    {
        var start = writer.BeginObject();
        var placement = node.LocalTransform.GetDecomposed();
        var position = ModelImporter.Mirror(placement.Translation);
        var rotation = ModelImporter.Mirror(placement.Rotation);
        Member("name", () => writer.String(name));
        Member("position", () => writer.Numbers<float>([position.X, position.Y, position.Z]));
        Member("rotation", () => writer.Numbers<float>([rotation.X, rotation.Y, rotation.Z, rotation.W]));
        Member("scale", () => writer.Numbers<float>([placement.Scale.X, placement.Scale.Y, placement.Scale.Z]));
        if (node.Mesh is { Primitives.Count: > 0 } mesh)
        {
            var link = $"{file.AssetName}#{ModelImporter.NameOf(mesh)}";
            links.Add(link);
            Component("MeshFilter", "mesh", () => writer.String(link));
            Component("MeshRenderer", "materials", () =>
            {
                writer.List(mesh.Primitives.Count);
                foreach (var primitive in mesh.Primitives)
                    writer.String(MaterialOf(primitive));
            });
        }
        Children([.. node.VisualChildren]);
        writer.EndObject(start);
    }

    private void Children(Node[] nodes)
    {
        if (nodes.Length == 0)
            return;
        writer.Name("children");
        writer.List(nodes.Length);
        foreach (var node in nodes)
            Write(node, node.Name ?? "Node");
    }

    private string? MaterialOf(MeshPrimitive primitive)
    {
        if (string.IsNullOrEmpty(primitive.Material?.Name))
            return null;
        var name = $"{primitive.Material.Name}.mat";
        if (game.Find(name) is not { } material)
        {
            game.Warn(file, null, $"there is no material file '{name}'");
            return null;
        }
        links.Add(material.AssetName);
        return material.AssetName;
    }

    private void Component(string type, string field, Action write) => Member(type, () =>
    {
        var start = writer.BeginObject();
        Member(field, write);
        writer.EndObject(start);
    });

    private void Member(string name, Action write)
    {
        writer.Name(name);
        write();
    }
}
