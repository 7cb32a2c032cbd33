namespace Packer;

/// <summary>Reads a scene with its prefabs and meshes, as the game will, and collects its enabled colliders. Main thread only.</summary>
internal sealed class ColliderLoader(GameFiles game)
{
    private readonly Dictionary<SourceFile, IReadOnlyList<ImportedObject>> imports = [];
    private readonly Dictionary<ImportedObject, EngineObject?> loaded = [];

    public List<BakedCollider> Load(SourceFile scene)
    {
        var colliders = new List<BakedCollider>();
        try
        {
            foreach (var root in HierarchyReader.ReadScene(Import(scene)[0].Content, new Source(scene, this)))
                Collect(root, null, colliders);
        }
        catch (InvalidDataException e)
        {
            throw new PackException($"{scene.FullPath}: {e.Message}");
        }
        return colliders;
    }

    private static void Collect(GameObject node, NavMeshAreaType? areaType, List<BakedCollider> colliders)
    {
        if (!node.ActiveSelf)
            return;
        areaType = node.GetComponent<NavMeshBakeControl>().OrNull()?.areaType ?? areaType;
        foreach (var collider in node.GetComponents<Collider>().Where(collider => collider.Enabled))
            colliders.Add(new BakedCollider(collider.WorldTriangles(), node.Layer, areaType, node.GetComponent<NavColliderType>().OrNull()?.cellType));
        for (var i = 0; i < node.Transform.ChildCount; i++)
            Collect(node.Transform.GetChild(i).GameObject, areaType, colliders);
    }

    private IReadOnlyList<ImportedObject> Import(SourceFile file)
    {
        if (!imports.TryGetValue(file, out var objects))
            imports[file] = objects = Importers.For(file).Import(file, game);
        return objects;
    }

    /// <summary>Only prefabs and meshes can give a collider its shape; everything else stays null.</summary>
    private EngineObject? Find(string link, Type type)
    {
        if ((type != typeof(GameObject) && type != typeof(Mesh)) || game.Find(link) is not { } file || !BakeImporter.IsInput(file))
            return null;
        var kind = type == typeof(Mesh) ? "mesh" : "template";
        var name = link.Split('#').ElementAtOrDefault(1);
        var stored = Import(file).FirstOrDefault(item => item.Kind == kind && (name is null || item.Name.Equals(name, StringComparison.OrdinalIgnoreCase)));
        if (stored is null)
            return null;
        // The null entry ends the recursion of a prefab that refers to itself.
        if (loaded.TryAdd(stored, null))
            loaded[stored] = type == typeof(Mesh) ? SavedData.Read<StoredMesh>(stored.Content).ToMesh() : HierarchyReader.ReadPrefab(stored.Content, new Source(file, this));
        return loaded[stored];
    }

    /// <summary>It reports no problems: <see cref="DataCheck"/> does, when the files themselves are packed.</summary>
    private sealed class Source(SourceFile file, ColliderLoader loader) : PackerSource(file)
    {
        public override EngineObject? Find(string link, Type type) => loader.Find(link, type);

        public override void Report(int offset, string problem)
        {
        }
    }
}
