using SharpGLTF.Schema2;

namespace Packer;

/// <summary>The names and paths that the nodes of a model get in its prefab.</summary>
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
    }

    /// <summary>The name of the prefab's root.</summary>
    public string Title { get; }

    public Node[] Roots { get; }

    public bool IsAnimated { get; }

    /// <summary>The path below the root of an animated model; null for a node outside the scene.</summary>
    public string? PathOf(Node node) => paths.GetValueOrDefault(node);

    public string NameOf(Node node) => IsAnimated ? paths[node][(paths[node].LastIndexOf('/') + 1)..] : node.Name ?? "Node";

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
