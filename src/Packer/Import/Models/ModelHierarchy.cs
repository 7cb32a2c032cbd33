using SharpGLTF.Schema2;

namespace Packer;

/// <summary>Writes the nodes of a model as a prefab.</summary>
internal sealed class ModelHierarchy(SourceFile file, ModelNodes nodes, ModelMaterials materials)
{
    private readonly DataWriter writer = new();
    private readonly SortedSet<string> links = new(StringComparer.Ordinal);

    /// <summary>Full names of the meshes and materials.</summary>
    public IReadOnlyList<string> Links => [.. links];

    public byte[] Write()
    {
        if (nodes.Root is { } root)
        {
            Write(root, nodes.Title);
            return writer.ToBytes();
        }

        var start = writer.BeginObject();
        Member("name", () => writer.String(nodes.Title));
        Children(nodes.Roots);
        writer.EndObject(start);
        return writer.ToBytes();
    }

    private void Write(Node node, string name)
    {
        var start = writer.BeginObject();
        var local = node.LocalTransform.GetDecomposed();
        var position = ModelImporter.Mirror(local.Translation);
        var rotation = ModelImporter.Mirror(local.Rotation);
        Member("name", () => writer.String(name));
        Member("position", () => writer.Numbers<float>([position.X, position.Y, position.Z]));
        Member("rotation", () => writer.Numbers<float>([rotation.X, rotation.Y, rotation.Z, rotation.W]));
        Member("scale", () => writer.Numbers<float>([local.Scale.X, local.Scale.Y, local.Scale.Z]));
        if (node.Mesh is { Primitives.Count: > 0 } mesh)
            Renderer(mesh, node.Skin);
        Children([.. node.VisualChildren]);
        writer.EndObject(start);
    }

    private void Renderer(SharpGLTF.Schema2.Mesh mesh, Skin? skin)
    {
        void WriteMesh() => Member("mesh", () => Link($"{file.AssetName}#{ModelImporter.NameOf(mesh)}"));
        if (skin is null)
            Component(nameof(MeshFilter), WriteMesh);
        Component(skin is null ? nameof(MeshRenderer) : nameof(SkinnedMeshRenderer), () =>
        {
            List("materials", mesh.Primitives, primitive => Link(materials.LinkTo(primitive.Material)));
            if (skin is null)
                return;
            WriteMesh();
            List("bones", skin.Joints, Reference);
            Member("rootBone", () => Reference(skin.Joints.First(joint => !skin.Joints.Contains(joint.VisualParent))));
        });
    }

    private void Children(Node[] children)
    {
        if (children.Length > 0)
            List("children", children, child => Write(child, nodes.NameOf(child)));
    }

    private void Reference(Node node) => writer.String(nodes.PathOf(node) is { } path ? $"/{nodes.Title}/{path}" : null);

    private void Link(string? link)
    {
        if (link is not null)
            links.Add(link);
        writer.String(link);
    }

    private void Component(string type, Action writeFields) => Member(type, () =>
    {
        var start = writer.BeginObject();
        writeFields();
        writer.EndObject(start);
    });

    private void List<T>(string name, IReadOnlyList<T> items, Action<T> write) => Member(name, () =>
    {
        writer.List(items.Count);
        foreach (var item in items)
            write(item);
    });

    private void Member(string name, Action write)
    {
        writer.Name(name);
        write();
    }
}
