using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>The base of the renderers of one kind of detail: it turns placements into matrices.</summary>
public abstract class TerrainDetailRenderer(TerrainDetailObj detailObject, SRPTerrainData terrainData) : ITerrainDrawPass
{
    private const int InstancesPerBatch = 512;

    protected readonly TerrainDetailObj detailObject = detailObject;
    protected readonly SRPTerrainData terrainData = terrainData;
    protected Material? material;
    protected Mesh? mesh;
    protected bool isDirty = true;

    /// <summary>Half the size of the prefab's bounds.</summary>
    protected Vector3 boundsExtents;

    /// <summary>How far a turned and scaled instance can reach out of a box of those extents around its pivot.</summary>
    protected float boundsMargin;
    protected Matrix4[] objToWorldMatrixs = [];
    protected int[] ownTilesBornIndices = [];
    protected Vector4[] ownTilesPositions = [];
    protected int[] ownTilesCounters = [];

    private bool hasReportedPrefab;

    /// <summary>Whether its instances have been gathered.</summary>
    internal bool HasInstances => ownTilesBornIndices.Length > 0;

    public virtual void SetDirty() => isDirty = true;

    public abstract void Prepare(PipelineContext pipelineContext);

    public virtual void PreDraw(PipelineContext pipelineContext)
    {
    }

    public abstract void Draw(PipelineContext pipelineContext);

    public virtual void Release(PipelineContext pipelineContext)
    {
    }

    public abstract void Dispose();

    /// <summary>Asks for the next draw's triangles in each tile of a grid over the screen.</summary>
    public virtual void BeginCollect(int tileCount)
    {
    }

    /// <returns>Null if the renderer doesn't count them.</returns>
    public virtual int[]? GetScreenTriangles() => null;

    /// <summary>Whether there is anything to draw. An unusable prefab is logged once.</summary>
    public bool CheckValid()
    {
        if (detailObject.DetailisObjCount == 0)
            return false;
        var source = FindSource();
        if (source != null && source.SharedMaterial != null && source.GetComponent<MeshFilter>().OrNull()?.SharedMesh != null)
            return true;
        if (!hasReportedPrefab)
            Log.Error($"A detail of terrain '{terrainData.Name}' isn't drawn: its prefab '{detailObject.prefab.OrNull()?.Name}' has no mesh or no material.");
        hasReportedPrefab = true;
        return false;
    }

    /// <param name="isGPUDriven">Stores each instance's tile in the last element of its matrix.</param>
    /// <param name="tileSize">Metres along a tile's side.</param>
    protected void GatherDetailInfo(bool isGPUDriven, int tileSize)
    {
        detailObject.TryFixtoBackground();
        detailObject.GetOwnTiles(tileSize, out ownTilesBornIndices, out ownTilesPositions, out ownTilesCounters);
        var source = FindSource()!;
        material = source.SharedMaterial!;
        material.EnableInstancing = true;
        mesh = source.GetComponent<MeshFilter>()!.SharedMesh!;
        boundsExtents = source.Bounds.Extents;

        var root = detailObject.prefab!.Transform;
        var rootScale = root.LocalScale;
        var positions = detailObject.PositionsWS;
        objToWorldMatrixs = new Matrix4[positions.Count];
        // Normals may come from ray casts, which are for the main thread.
        var batchSize = detailObject.needNormal ? positions.Count : InstancesPerBatch;
        Jobs.Run(new PlaceJob(detailObject, positions, root.LocalEulerAngles, rootScale, isGPUDriven, objToWorldMatrixs), positions.Count, batchSize);

        var radius = ((Vector3.Abs(mesh.Bounds.Center) + mesh.Bounds.Extents) * rootScale).Length() * detailObject.scales.Max(MathF.Abs);
        boundsMargin = MathF.Max(radius - MathF.Min(boundsExtents.X, MathF.Min(boundsExtents.Y, boundsExtents.Z)), 0f);
    }

    private MeshRenderer? FindSource() => detailObject.prefab.OrNull()?.GetComponentInChildren<MeshRenderer>(includeInactive: true);

    /// <summary>Turns placements into matrices.</summary>
    private readonly struct PlaceJob(TerrainDetailObj detail, List<Vector3> positions, Vector3 angles, Vector3 rootScale, bool storesTile, Matrix4[] matrices) : IParallelJob
    {
        public void Execute(int index)
        {
            var rotation = Rotations.Euler(angles.X, angles.Y + detail.rotaionsOffsetY[index], angles.Z);
            var scale = rootScale * detail.scales[index];
            var matrix = detail.needNormal
                ? Matrix4.FromTrs(positions[index], Rotations.FromTo(Vector3.UnitY, detail.GetNormal(positions[index])), scale) * Matrix4.Rotation(rotation)
                : Matrix4.FromTrs(positions[index], rotation, scale);
            if (storesTile)
                matrix.M33 = detail.GetOwnTileIndex(index);
            matrices[index] = matrix;
        }
    }
}
