using System.Numerics;
using SrpEngine.Modules;

namespace SrpEngine.LOD;

/// <summary>The base of the CPU and GPU cullers: finds a scene's LOD renderers, changes them, and restores them.</summary>
public abstract partial class SceneLodCulling(GameObject cullingRoot, SRPSceneData? sceneData, SceneLODsData data, SceneLodMeshPool meshPool) : ILODCulling
{
    private const int ChecksPerFrame = 256;

    /// <summary>A camera or a map that moves or turns farther than this in a frame, in metres and degrees, has jumped.</summary>
    private const float MaxStep = 5f, MaxTurn = 15f;

    /// <inheritdoc cref="SRPSceneLOD.useEvalute"/>
    public bool useEvalute = true;

    protected internal readonly SceneLODsData data = data;
    protected readonly List<LODRenderer> rendererList = [];

    /// <summary>The world bounds of the renderers.</summary>
    protected readonly List<Bounds> boundsList = [];
    protected readonly GameObject cullingRoot = cullingRoot;
    protected bool isDirty = true;

    private List<int> lightMapIndexOffsetMap = [];
    private int checkedIndex;
    private (Vector3 Position, Quaternion Rotation) cameraPose = (default, Quaternion.Identity), mapPose = (default, Quaternion.Identity);
    private bool hasMapJumped;

    /// <summary>Logs a mismatch between baked data and the scene.</summary>
    public static void LogError(string message) => Log.Error($"{Scenes.Active.Name} {message}");

    public string GetName() => "SceneLodCulling";

    public virtual void SetDirty() => isDirty = true;

    public abstract void Culling(PipelineContext pipelineContext);

    public virtual void Dispose() => ReleaseRenderers();

    public List<LODRenderer> GetRendererList() => rendererList;

    /// <param name="offsets">For each level from 1 on, where its lightmaps start in the lightmap table.</param>
    public void SetLightMapIndexOffsetMap(List<int> offsets) => lightMapIndexOffsetMap = offsets;

    public void SetSharedMesh(LODRenderer renderer, Mesh? mesh, int lodLevel)
    {
        var offset = lodLevel >= 1 && lodLevel <= lightMapIndexOffsetMap.Count ? lightMapIndexOffsetMap[lodLevel - 1] : 0;
        renderer.SetSharedMesh(mesh, lodLevel, offset);
    }

    /// <returns>Whether anything changed; the same holds for the other update methods.</returns>
    public static bool UpdateLodRendererVisibility(LODRenderer renderer, bool active, bool isForceUpdateRendering) =>
        !renderer.IsInValid() && renderer.SetActive(active, isForceUpdateRendering);

    /// <summary>An inactive renderer keeps its shadow layer: it is either hidden altogether or drawn for its shadow.</summary>
    public static bool UpdateShadowCaster(LODRenderer renderer, bool isShadowCaster) =>
        !renderer.IsInValid() && renderer.SetShadowCaster(isShadowCaster || !renderer.IsActive());

    /// <summary>Level 0 is the full shader and level 1 the mid-LOD pass; others change nothing.</summary>
    public static bool UpdateLodRendererShaderLod(LODRenderer renderer, int lodLevel) =>
        !renderer.IsInValid() && renderer.IsActive() && lodLevel is 0 or 1 && renderer.UseShaderMid(lodLevel == 1);

    /// <summary>Sets a level's mesh. While that is loading another level stands in, and later calls try again.</summary>
    public bool UpdateLodRendererMeshLod(LODRenderer renderer, int lodLevel)
    {
        if (renderer.IsInValid() || !renderer.IsDrawn)
            return false;
        TakeReducedMeshBack(renderer);
        if (renderer.HasOtherMesh)
            lodLevel = 0;
        if (lodLevel == renderer.GetLodLevel())
            return false;
        var before = renderer.GetSharedMesh();
        var (mesh, meshLevel) = (renderer.originalMesh, 0);
        if (lodLevel > 0)
        {
            var info = data.GetMeshInfo(renderer.lodIndex);
            if (meshPool.TryGetMesh(info.key, lodLevel, out var loaded, out var loadedLevel))
                (mesh, meshLevel) = (loaded, loadedLevel);
            if (meshLevel != lodLevel)
                meshPool.LoadMesh(info, lodLevel, async: true);
        }
        SetSharedMesh(renderer, mesh, meshLevel);
        return !ReferenceEquals(mesh, before);
    }

    /// <summary>Gets a reduced mesh for a proxy; it is null while loading.</summary>
    /// <returns>False if the mesh has no such level.</returns>
    public bool TryLoadOrGetLodMesh(int loadIndex, int level, out Mesh? lodMesh)
    {
        lodMesh = null;
        var info = data.GetMeshInfo(loadIndex);
        if (level >= info.lods.Length)
            return false;
        if (!meshPool.TryGetMesh(info.key, level, out lodMesh, out _))
            meshPool.LoadMesh(info, level, async: true);
        return true;
    }

    /// <summary>Whether the camera or the map has jumped since the last call, so that what is known belongs to another view.</summary>
    protected bool HasJumped(Transform camera) => HasJumped(camera, ref cameraPose) || hasMapJumped;

    /// <summary>Goes on with the renderers that scripts have moved, and lets go of those whose mesh is gone.</summary>
    protected void FollowRenderers(PipelineContext context)
    {
        hasMapJumped = cullingRoot != null && HasJumped(cullingRoot.Transform, ref mapPose);
        for (var i = hasMapJumped ? rendererList.Count : Math.Min(ChecksPerFrame, rendererList.Count); i > 0 && rendererList.Count > 0; i--)
        {
            checkedIndex = (checkedIndex + 1) % rendererList.Count;
            var renderer = rendererList[checkedIndex];
            renderer.FreeIfMeshIsGone();
            if (!renderer.FollowMove())
                continue;
            boundsList[checkedIndex] = renderer.renderer.Bounds;
            OnMoved(context, checkedIndex);
        }
    }

    /// <summary>A renderer's bounds have changed.</summary>
    protected abstract void OnMoved(PipelineContext context, int index);

    /// <summary>Restores all renderers and forgets them.</summary>
    protected void ReleaseRenderers()
    {
        foreach (var renderer in rendererList)
        {
            TakeReducedMeshBack(renderer);
            if (renderer.renderer != null)
                renderer.SetActive(true, isForceUpdateRendering: false);
            renderer.RevertAll();
            if (renderer.midMat != null)
                StaticSortingOrders.Instance.RemoveMaterial(renderer.midMat);
            if (renderer.lowMat != null)
                StaticSortingOrders.Instance.RemoveMaterial(renderer.lowMat);
        }
        rendererList.Clear();
        boundsList.Clear();
    }

    private static bool HasJumped(Transform transform, ref (Vector3 Position, Quaternion Rotation) last)
    {
        var hasJumped = Vector3.Distance(transform.Position, last.Position) > MaxStep || Rotations.Angle(transform.Rotation, last.Rotation) > MaxTurn;
        last = (transform.Position, transform.Rotation);
        return hasJumped;
    }

    /// <summary>A script that puts back what it once read may have read a reduced mesh; it means the full one.</summary>
    private void TakeReducedMeshBack(LODRenderer renderer)
    {
        if (!renderer.IsInValid() && renderer.HasOtherMesh && meshPool.Contains(data.GetMeshInfo(renderer.lodIndex).key, renderer.GetSharedMesh()))
            renderer.filter.SharedMesh = renderer.originalMesh;
    }
}
