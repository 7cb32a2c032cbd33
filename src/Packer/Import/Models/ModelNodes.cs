using System.Numerics;
using SharpGLTF.Schema2;

namespace Packer;

/// <summary>The names and paths that the nodes of a model get in its prefab.</summary>
internal sealed class ModelNodes
{
    private readonly Dictionary<Node, string> paths = [];
    private readonly bool isAnimated;
    private readonly Matrix4x4 place = Matrix4x4.Identity;

    public ModelNodes(SharpGLTF.Schema2.Scene scene, string title)
    {
        Title = title;
        Roots = [.. scene.VisualChildren];
        AddPaths(Roots, "");

        // An animated model gets a root of its own, so that its clips don't move the object that the game places.
        var model = scene.LogicalParent;
        isAnimated = model.LogicalAnimations.Count > 0 || model.LogicalSkins.Count > 0;
        if (isAnimated || Roots is not [var only])
            return;

        // The game's own position, rotation and scale replace those of a prefab's root, so the meshes and the nodes below take them over.
        // The position moves only the root's mesh and its children, or the other nodes would turn about another point.
        var all = only.LocalMatrix;
        var turn = WithoutPosition(all);
        // Of a root that is scaled flat the meshes couldn't take over the scale and keep their normals.
        if (!Matrix4x4.Invert(turn, out var back))
            return;
        var places = all.IsIdentity ? [] : Node.Flatten(only).ToDictionary(static node => node, node => node == only ? Matrix4x4.Identity
            : back * node.LocalMatrix * (node.VisualParent == only ? all : turn));
        var canMove = turn == all || only.Mesh is null || only.Mesh.VisualParents.Count() == 1;
        if (!canMove || !places.Values.All(IsUnskewed))
            return;
        (Root, place) = (only, all);
        foreach (var (node, changed) in places)
            node.LocalMatrix = changed;
    }

    /// <summary>The name of the prefab's root.</summary>
    public string Title { get; }

    public Node[] Roots { get; }

    /// <summary>The node that is the prefab's root; null if that is an object of its own.</summary>
    public Node? Root { get; }

    /// <summary>What a mesh takes over of the root's position, rotation and scale.</summary>
    public Matrix4x4 PlaceOf(SharpGLTF.Schema2.Mesh mesh) => mesh == Root?.Mesh ? place : WithoutPosition(place);

    /// <summary>The path below the root of an animated model; null for a node outside the scene.</summary>
    public string? PathOf(Node node) => paths.GetValueOrDefault(node);

    public string NameOf(Node node) => isAnimated ? paths[node][(paths[node].LastIndexOf('/') + 1)..] : node.Name ?? "Node";

    private static Matrix4x4 WithoutPosition(Matrix4x4 matrix) => matrix with { Translation = Vector3.Zero };

    /// <summary>Whether position, rotation and scale make up a matrix. A skewed one has less volume than its scale.</summary>
    private static bool IsUnskewed(Matrix4x4 matrix) => Matrix4x4.Decompose(matrix, out var scale, out _, out _)
        && MathF.Abs(matrix.GetDeterminant()) >= 0.9999f * MathF.Abs(scale.X * scale.Y * scale.Z);

    /// <summary>Clips and skins address nodes by path, so siblings need distinct names that can be part of one.</summary>
    private void AddPaths(IEnumerable<Node> siblings, string prefix)
    {
        var taken = new HashSet<string>();
        foreach (var node in siblings)
        {
            var stem = node.Name is null or "" or "." or ".." ? "Node" : node.Name.Replace('/', '_');
            var name = stem;
            for (var number = 2; !taken.Add(name); number++)
                name = $"{stem} {number}";
            paths[node] = prefix + name;
            AddPaths(node.VisualChildren, $"{prefix}{name}/");
        }
    }
}
