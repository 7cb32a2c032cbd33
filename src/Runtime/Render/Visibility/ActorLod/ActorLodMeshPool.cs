namespace SrpEngine.Modules;

/// <summary>Shares the actors' low meshes by key, and gives each back when the last reference goes.</summary>
public sealed class ActorLodMeshPool
{
    /// <summary>Seconds until a failed load may be tried again; doubled by each further failure.</summary>
    public const float RetryDelay = 10f;

    private readonly Dictionary<uint, (LodMesh Mesh, int References)> lookup = [];

    /// <summary>The keys of items that don't name their mesh.</summary>
    private readonly HashSet<uint> reported = [];
    private IAssetLoader? assetLoader;

    /// <summary>What is on its way from another loader is asked for again.</summary>
    public void SetAssetLoder(IAssetLoader? loader) => assetLoader = loader;

    public bool TryGetMesh(uint key, out Mesh? mesh)
    {
        mesh = lookup.GetValueOrDefault(key).Mesh?.Mesh;
        return mesh != null;
    }

    /// <summary>Requests the low mesh of an item that has a reference to it, unless it is on its way or has just failed.</summary>
    public void LoadMesh(SRPActor.LODItem item, bool async)
    {
        if (item.renderer == null || !lookup.TryGetValue(item.key, out var shared))
            return;
        if (string.IsNullOrEmpty(item.lodBundleName) || string.IsNullOrEmpty(item.lodAssetName) || string.IsNullOrEmpty(item.lodSubAssetName))
        {
            if (reported.Add(item.key))
                Log.Error($"[SrpActor] lod asset missing! {item.renderer.Name} parent:{item.renderer.Transform.Parent.OrNull()?.Name}");
        }
        else if (assetLoader is not null)
        {
            shared.Mesh.Load(assetLoader, item.lodBundleName, item.lodAssetName, item.lodSubAssetName, async);
        }
    }

    public void AddRef(uint key)
    {
        var (mesh, references) = lookup.GetValueOrDefault(key);
        lookup[key] = (mesh ?? new LodMesh(RetryDelay), references + 1);
    }

    public void RemoveRef(uint key)
    {
        if (!lookup.Remove(key, out var shared))
        {
            Log.Error($"[ActorLodMeshPool] RemoveRef出错 key:{key}");
            return;
        }
        if (shared.References > 1)
        {
            lookup[key] = shared with { References = shared.References - 1 };
            return;
        }
        reported.Remove(key);
        shared.Mesh.Release();
    }

    /// <summary>Releases every mesh and stops every load.</summary>
    public void Disopse()
    {
        foreach (var (mesh, _) in lookup.Values.ToArray())
            mesh.Release();
    }
}
