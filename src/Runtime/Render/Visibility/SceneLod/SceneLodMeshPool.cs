using SrpEngine.Modules;

namespace SrpEngine.LOD;

/// <summary>The reduced meshes of one scene: loaded on request and kept until the scene goes.</summary>
public sealed class SceneLodMeshPool
{
    /// <summary>Seconds until a failed load may be tried again; doubled by each further failure.</summary>
    public const float RetryDelay = 2f;

    private static readonly Type TypeOfMesh = typeof(Mesh);

    private readonly Dictionary<int, List<Mesh?>> lookup = [];
    private readonly Dictionary<int, int> loadingSessions = [];
    private readonly Dictionary<int, (double RetryTime, float Delay)> failures = [];
    private int offsetLevel;

    public IAssetLoader? assetLoader { get; private set; }

    public void SetAssetLoder(IAssetLoader? assetLoader) => this.assetLoader = assetLoader;

    /// <summary>Finds the wanted level, or else the finest loaded one short of the coarsest.</summary>
    public bool TryGetMesh(int key, int lodLevel, out Mesh? mesh, out int meshLevel)
    {
        (mesh, meshLevel) = (null, -1);
        if (!lookup.TryGetValue(key, out var levels))
            return false;
        if (lodLevel < levels.Count && levels[lodLevel] != null)
            meshLevel = lodLevel;
        for (var level = 0; meshLevel < 0 && level < levels.Count - 1; level++)
        {
            if (levels[level] != null)
                meshLevel = level;
        }
        if (meshLevel >= 0)
            mesh = levels[meshLevel];
        return meshLevel >= 0;
    }

    public bool Contains(int key, Mesh? mesh) => mesh != null && lookup.TryGetValue(key, out var levels) && levels.Contains(mesh);

    /// <summary>Requests a level, unless it is on its way or has just failed.</summary>
    public void LoadMesh(in SceneMeshInfo meshInfo, int lodLevel, bool async)
    {
        if (assetLoader is null || lodLevel >= meshInfo.lods.Length)
            return;
        var lod = meshInfo.lods[lodLevel];
        if (loadingSessions.ContainsKey(lod.key) || (failures.TryGetValue(lod.key, out var failure) && Time.RealNow < failure.RetryTime))
            return;
        Request(assetLoader, meshInfo.key, lodLevel, lod, async);
    }

    /// <summary>Gives all meshes back and stops all loads. The pool can be used again.</summary>
    public void Disopse()
    {
        Mesh?[] meshes = [.. lookup.Values.SelectMany(levels => levels)];
        int[] sessions = [.. loadingSessions.Values];
        lookup.Clear();
        loadingSessions.Clear();
        failures.Clear();
        foreach (var mesh in meshes)
        {
            if (mesh != null)
                assetLoader?.ReleaseObject(mesh);
        }
        foreach (var session in sessions)
            assetLoader?.StopLoad(session);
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

    private void Request(IAssetLoader loader, int key, int lodLevel, SceneLODInfo lod, bool async)
    {
        var isAnswered = false;
        var session = async
            ? loader.LoadObjectAsync(lod.bundleName, lod.assetName, lod.subAssetName, TypeOfMesh, OnLoaded)
            : loader.LoadObject(lod.bundleName, lod.assetName, lod.subAssetName, TypeOfMesh, OnLoaded);
        if (!isAnswered)
            loadingSessions[lod.key] = session;

        void OnLoaded(EngineObject? loaded)
        {
            isAnswered = true;
            loadingSessions.Remove(lod.key);
            if (loaded is Mesh mesh && mesh != null)
            {
                Add(key, lodLevel, mesh);
                return;
            }
            var delay = failures.TryGetValue(lod.key, out var failure) ? failure.Delay * 2f : RetryDelay;
            failures[lod.key] = (Time.RealNow + delay, delay);
        }
    }

    private void Add(int key, int lodLevel, Mesh mesh)
    {
        if (!lookup.TryGetValue(key, out var levels))
            lookup[key] = levels = [];
        while (levels.Count <= lodLevel)
            levels.Add(null);
        levels[lodLevel] = mesh;
    }
}
