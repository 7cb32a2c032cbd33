using SrpEngine.Modules;

namespace SrpEngine.LOD;

/// <summary>The reduced meshes of one scene: loaded on request and kept until the scene goes.</summary>
public sealed class SceneLodMeshPool
{
    /// <summary>Seconds until a failed load may be tried again; doubled by each further failure.</summary>
    public const float RetryDelay = 2f;

    /// <summary>The levels of each mesh, as far as they have been asked for.</summary>
    private readonly Dictionary<int, List<LodMesh>> lookup = [];
    private int offsetLevel;

    public IAssetLoader? assetLoader { get; private set; }

    public void SetAssetLoder(IAssetLoader? assetLoader) => this.assetLoader = assetLoader;

    /// <summary>Finds the wanted level, or else the finest loaded one short of the coarsest.</summary>
    public bool TryGetMesh(int key, int lodLevel, out Mesh? mesh, out int meshLevel)
    {
        (mesh, meshLevel) = (null, -1);
        if (!lookup.TryGetValue(key, out var levels))
            return false;
        if (lodLevel < levels.Count && levels[lodLevel].Mesh != null)
            meshLevel = lodLevel;
        else if (levels.FindIndex(IsLoaded) is var finest && finest != levels.FindLastIndex(IsLoaded))
            meshLevel = finest;
        if (meshLevel >= 0)
            mesh = levels[meshLevel].Mesh;
        return meshLevel >= 0;

        static bool IsLoaded(LodMesh level) => level.Mesh != null;
    }

    public bool Contains(int key, Mesh? mesh)
    {
        if (mesh == null || !lookup.TryGetValue(key, out var levels))
            return false;
        foreach (var level in levels)
        {
            if (level.Mesh == mesh)
                return true;
        }
        return false;
    }

    /// <summary>Requests a level, unless it is on its way or has just failed.</summary>
    public void LoadMesh(in SceneMeshInfo meshInfo, int lodLevel, bool async)
    {
        if (assetLoader is null || lodLevel >= meshInfo.lods.Length)
            return;
        if (!lookup.TryGetValue(meshInfo.key, out var levels))
            lookup[meshInfo.key] = levels = [];
        while (levels.Count <= lodLevel)
            levels.Add(new LodMesh(RetryDelay));
        var lod = meshInfo.lods[lodLevel];
        levels[lodLevel].Load(assetLoader, lod.bundleName, lod.assetName, lod.subAssetName, async);
    }

    /// <summary>Gives all meshes back and stops all loads. The pool can be used again.</summary>
    public void Disopse()
    {
        LodMesh[] meshes = [.. lookup.Values.SelectMany(static levels => levels)];
        lookup.Clear();
        Array.ForEach(meshes, static mesh => mesh.Release());
    }

    /// <summary>Records the level offset for <see cref="ShouldRelease"/>; meshes stay loaded.</summary>
    public void ReleaseMesh(int offsetLevel) => this.offsetLevel = offsetLevel;

    /// <summary>Whether the recorded level offset puts a level out of reach.</summary>
    public bool ShouldRelease(int levelCount, int level) => levelCount >= 2 && offsetLevel switch
    {
        > 0 => level != levelCount - 1 && level < offsetLevel,
        < 0 => level != 0 && level >= levelCount + offsetLevel,
        _ => false,
    };
}
