using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Deserializes the objects of a scene or prefab. The keys name, tag, layer, active, template (a prefab to instantiate) and children,
/// and the transform's fields, describe the object itself; every other key is the class name of a component.
/// </summary>
internal sealed class HierarchyReader : LoadContext
{
    // Limits far beyond real content. They keep corrupt data, and prefabs that multiply by nesting each other, from exhausting
    // the stack, the memory or the frame.
    private const int MaxDepth = 256;
    private const int MaxComponentsPerObject = 256;
    private const int MaxTotalComponents = 500_000;

    private readonly DataReader reader;
    private readonly AssetSource source;
    private readonly List<GameObject> roots = [];

    // Fields are filled once all objects exist, so that references between them resolve.
    private readonly List<(Component Component, SavedMember? Member, int Position)> bodies = [];

    private GameObject? own;
    private int depth;
    private int totalComponents;

    private HierarchyReader(byte[] data, AssetSource source)
    {
        reader = new DataReader(data);
        this.source = source;
    }

    public static GameObject ReadPrefab(byte[] data, AssetSource source)
    {
        var tree = new HierarchyReader(data, source);
        var isNamed = tree.reader.FindString("name") is not null;
        var root = tree.ReadObject(tree.roots);
        if (!isNamed)
            root.Name = source.ObjectName;
        source.Publish(root);
        tree.FillBodies();
        return root;
    }

    /// <summary>Reads the roots of a scene: the list "objects".</summary>
    public static List<GameObject> ReadScene(byte[] data, AssetSource source)
    {
        var tree = new HierarchyReader(data, source);
        for (var end = tree.reader.EnterObject(); tree.reader.Position < end;)
        {
            var name = tree.reader.Name();
            if (name == "objects")
            {
                tree.ReadObjects(tree.roots);
                continue;
            }
            tree.Report(tree.reader.Position, $"A scene has no '{name}'");
            tree.reader.Skip();
        }
        tree.FillBodies();
        return tree.roots;
    }

    /// <summary>Paths that begin with "/" or "." refer to objects of this hierarchy, all others to assets.</summary>
    public override EngineObject? Follow(string link, Type type, int position)
    {
        if (link[0] is not ('/' or '.'))
            return source.Find(link, type, position - reader.Start);
        var (path, part) = (link, type);
        if (FindObject(path) is not { } found)
        {
            var colon = link.LastIndexOf(':');
            path = colon < 0 ? link : link[..colon];
            part = TypeNames.Find(link[(colon + 1)..], typeof(Component));
            found = colon < 0 || part is null ? null : FindObject(path);
        }
        EngineObject? target = found == null ? null : part!.IsInstanceOfType(found) ? found : found.GetComponent(part);
        if (target == null)
            Report(position, $"'{own!.Name}' refers to '{link}', but there is no such {type.Name}");
        return target;
    }

    protected override void OnProblem(int position, string problem) => source.Report(position - reader.Start, problem);

    private void ReadObjects(List<GameObject> siblings, GameObject? parent = null)
    {
        if (reader.Tag != DataTag.List)
        {
            Report(reader.Position, "Objects have to be in a list");
            reader.Skip();
            return;
        }
        for (var count = reader.EnterList(); count > 0; count--)
        {
            if (reader.Tag == DataTag.Object)
            {
                ReadObject(siblings, parent);
                continue;
            }
            Report(reader.Position, "An object has to be in braces");
            reader.Skip();
        }
    }

    /// <param name="siblings">Gets the object.</param>
    /// <param name="parent">If it is the instance of a prefab, it may have the object already.</param>
    private GameObject ReadObject(List<GameObject> siblings, GameObject? parent = null)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        CheckLimits(++depth, addedComponents: 1);
        var name = reader.FindString("name");
        var prefabName = reader.FindString("template", out var prefabPosition);
        var known = parent == null ? null : FindChild(parent.Transform, name, siblings);
        var node = known.OrNull() ?? (prefabName is null ? null : ClonePrefab(prefabName, prefabPosition)).OrNull() ?? GameObject.CreateInert("GameObject");
        if (known != null && prefabName is not null)
            Report(reader.Position, $"The parent's template has a '{known.Name}' already, so this one's own template isn't used");
        // A path is no name: the object that it leads to keeps its own.
        if (known == null && name is not null)
            node.Name = name;
        var start = reader.Position;
        if (reader.Enter("layer"))
            ReadLayer(node);
        reader.Position = start;
        var claimed = new HashSet<Component>();
        var children = new List<GameObject>();
        for (var end = reader.EnterObject(); reader.Position < end;)
            ReadProperty(node, reader.Name(), claimed, children);
        // Not earlier, as what is said about a child or the renderers of a prefab means its own.
        foreach (var child in children.Where(static child => child.Transform.Parent == null))
            node.Transform.Adopt(child.Transform);
        siblings.Add(node);
        depth--;
        return node;
    }

    /// <summary>The first child of this name that isn't described yet; a path leads to one further down.</summary>
    private static GameObject? FindChild(Transform parent, string? name, List<GameObject> described)
    {
        for (var i = 0; i < parent.ChildCount; i++)
        {
            var child = parent.GetChild(i).GameObject;
            if (child.Name == name && !described.Contains(child))
                return child;
        }
        // It may also lead into one that the same file adds, which isn't in its parent yet.
        return name?.Split('/', 2) is [var first, var rest]
            ? (parent.Find(name).OrNull() ?? described.Find(child => child.Name == first).OrNull()?.Transform.Find(rest)).OrNull()?.GameObject
            : null;
    }

    private GameObject? ClonePrefab(string link, int position)
    {
        if (source.Find<GameObject>(link, position - reader.Start) is not { } prefab || prefab == null)
            return null;
        CheckLimits(prefab.Transform, depth);
        using var map = CloneMap.Take();
        return prefab.CloneInert(map);
    }

    private void CheckLimits(Transform subtree, int atDepth)
    {
        CheckLimits(atDepth, subtree.GameObject.Components.Count);
        for (var i = 0; i < subtree.ChildCount; i++)
            CheckLimits(subtree.GetChild(i), atDepth + 1);
    }

    private void CheckLimits(int atDepth, int addedComponents)
    {
        if (atDepth > MaxDepth)
            throw new InvalidDataException($"its hierarchy is more than {MaxDepth} levels deep");
        totalComponents += addedComponents;
        if (totalComponents > MaxTotalComponents)
            throw new InvalidDataException($"it has more than {MaxTotalComponents} components");
    }

    private void ReadProperty(GameObject node, string part, HashSet<Component> claimed, List<GameObject> children)
    {
        var position = reader.Position;
        switch (part)
        {
            case "name" or "template" or "layer":
                reader.Skip();
                return;
            case "tag":
                node.Tag = reader.String() ?? GameObject.Untagged;
                return;
            case "active":
                node.SetActive(reader.Bool() ?? true);
                return;
            case "children":
                ReadObjects(children, node);
                return;
        }
        if (FindTransformMember(part) is var (transformType, member))
        {
            node.AddComponent(transformType);
            bodies.Add((node.Transform, member, position));
            reader.Skip();
        }
        else if (TypeNames.Find(part, typeof(Component)) is { } type)
        {
            if (!ReadPieces(node, type, claimed))
                ReadComponents(node, type, claimed);
        }
        else
        {
            Report(position, $"There is no component class '{part}'");
            reader.Skip();
        }
    }

    /// <summary>The renderers of a model that comes in pieces go along, as far as they are in its layer. What has a collider is a thing of its own.</summary>
    private void ReadLayer(GameObject node)
    {
        var position = reader.Position;
        var name = reader.Tag == DataTag.String ? reader.String() : null;
        var layer = name is null ? (int)(reader.Integer() ?? 0) : Layers.IndexOf(name);
        if (layer < 0 && name is not null)
        {
            Report(position, $"There is no layer '{name}'");
            return;
        }
        var last = node.Layer;
        node.Layer = layer;
        foreach (var piece in node.GetComponentsInChildren<Renderer>(includeInactive: true))
        {
            if (piece.GameObject.Layer == last && piece.GetComponent<Collider>() == null)
                piece.GameObject.Layer = layer;
        }
    }

    private static (Type Type, SavedMember Member)? FindTransformMember(string name)
    {
        foreach (var type in TransformTypeAttribute.All)
        {
            if (SavedType.Of(type).Find(name) is { } member && member.Name == name)
                return (type, member);
        }

        return null;
    }

    /// <summary>Reads one component, or several of the same class in a list.</summary>
    private void ReadComponents(GameObject node, Type type, HashSet<Component> claimed)
    {
        for (var count = reader.Tag == DataTag.List ? reader.EnterList() : 1; count > 0; count--)
        {
            // The prefab, or another component's requirement, may have added it already.
            var component = node.Components.FirstOrDefault(present => present.GetType() == type && !claimed.Contains(present)).OrNull() ?? node.AddComponent(type);
            claimed.Add(component);
            if (claimed.Count > MaxComponentsPerObject)
                throw new InvalidDataException($"an object has more than {MaxComponentsPerObject} components");
            CheckLimits(depth, addedComponents: 1);
            bodies.Add((component, null, reader.Position));
            reader.Skip();
        }
    }

    /// <summary>What is said about the renderer of a model that comes in pieces holds for each of them.</summary>
    private bool ReadPieces(GameObject model, Type type, HashSet<Component> claimed)
    {
        var isSkinned = type == typeof(SkinnedMeshRenderer);
        if (!isSkinned && type != typeof(MeshRenderer))
            return false;
        // A mesh of its own gets a renderer of its own.
        if (model.GetComponent(type) != null || (isSkinned ? IsOwnSkin() : model.GetComponent<MeshFilter>() != null))
            return false;
        var pieces = Array.FindAll(model.GetComponentsInChildren<Renderer>(includeInactive: true),
            piece => (piece is SkinnedMeshRenderer || (piece is MeshRenderer && !isSkinned)) && !claimed.Contains(piece));
        if (pieces.Length == 0)
            return false;
        foreach (var piece in pieces)
            bodies.Add((piece, null, reader.Position));
        reader.Skip();
        return true;
    }

    /// <summary>Whether the next value gives a skinned renderer its mesh or bones, or leaves all to scripts.</summary>
    private bool IsOwnSkin()
    {
        var start = reader.Position;
        var end = reader.Tag == DataTag.Object ? reader.EnterObject() : start;
        var isOwn = reader.Position == end;
        for (; reader.Position < end; reader.Skip())
            isOwn |= reader.Name().ToLowerInvariant() is "mesh" or "bones";
        reader.Position = start;
        return isOwn;
    }

    private void FillBodies()
    {
        foreach (var (component, member, position) in bodies)
        {
            // The transform may have been replaced by a subclass since the body was queued.
            var target = component is Transform ? component.GameObject.Transform : component;
            var type = SavedType.Of(target.GetType());
            own = target.GameObject;
            reader.Position = position;
            if (member is not null)
                type.ReadMember(member, reader, target, this);
            else if (reader.Tag == DataTag.Object)
                type.Read(reader, target, this);
            else
                Report(position, $"The fields of {target.GetType().Name} have to be in braces");
        }
    }

    private GameObject? FindObject(string path)
    {
        var at = path[0] == '/' ? null : own!.Transform;
        foreach (var step in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            if (step == ".")
                continue;
            at = step == ".." ? at.OrNull()?.Parent : at == null ? roots.Find(root => root.Name == step).OrNull()?.Transform : at.Find(step);
            if (at == null)
                return null;
        }
        return at.OrNull()?.GameObject;
    }
}
