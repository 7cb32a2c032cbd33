using System.Numerics;
using SharpGLTF.Schema2;
using SharpGLTF.Transforms;

namespace Packer;

/// <summary>The names, paths and places that the nodes of a model get in its prefab.</summary>
internal sealed class ModelNodes
{
    private readonly Dictionary<Node, string> paths = [];

    public ModelNodes(SharpGLTF.Schema2.Scene scene, string title)
    {
        Title = title;
        Roots = [.. scene.VisualChildren];

        // An animated model gets a root of its own, so that its clips don't move the object that the game places.
        var model = scene.LogicalParent;
        IsAnimated = model.LogicalAnimations.Count > 0 || model.LogicalSkins.Count > 0;
        AddPaths(Roots, "");
        if (Roots is not [var root] || IsAnimated)
            return;
        Turn = root.LocalMatrix with { Translation = Vector3.Zero };
        IsSkewed = !Turn.IsIdentity && !Node.Flatten(root).All(IsPlain);
        if (IsSkewed)
            Turn = Matrix4x4.Identity;
    }

    /// <summary>The name of the prefab's root.</summary>
    public string Title { get; }

    public Node[] Roots { get; }

    public bool IsAnimated { get; }

    /// <summary>
    /// How a static model's only root is turned and scaled. Its meshes and the nodes below it have that in them instead, because the
    /// game's own values replace those of the prefab's root.
    /// </summary>
    public Matrix4x4 Turn { get; } = Matrix4x4.Identity;

    /// <summary>Whether that would skew a node, so that the root keeps it.</summary>
    public bool IsSkewed { get; }

    /// <summary>The path below the root of an animated model; null for a node outside the scene.</summary>
    public string? PathOf(Node node) => paths.GetValueOrDefault(node);

    public string NameOf(Node node) => IsAnimated ? paths[node][(paths[node].LastIndexOf('/') + 1)..] : node.Name ?? "Node";

    public AffineTransform PlaceOf(Node node) => Turn.IsIdentity ? node.LocalTransform.GetDecomposed() : new AffineTransform(Turned(node)).GetDecomposed();

    private Matrix4x4 Turned(Node node)
    {
        Matrix4x4.Invert(Turn, out var back);
        return back * node.LocalMatrix * (node.VisualParent is null ? Matrix4x4.Identity : Turn);
    }

    /// <summary>Whether position, rotation and scale can place a turned node: a skewed one has less volume than its scale.</summary>
    private bool IsPlain(Node node) => Turned(node) is var place && Matrix4x4.Decompose(place, out var scale, out _, out _)
        && MathF.Abs(place.GetDeterminant()) >= 0.9999f * MathF.Abs(scale.X * scale.Y * scale.Z);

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
