using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>
/// Culls a terrain's CPU-instanced details in a parallel job. Later calls hand its results to the observers within a budget, and the
/// next job starts when all have seen them.
/// </summary>
public sealed partial class TerrainDetailCullings : ITerrainCullingPass
{
    private const int JobBatchSize = 32;
    private const int SyncBudget = 99999999;

    private static readonly Vector3 Untested = new(-1f, 0f, 1f);

    private readonly List<CullingGroup> cullingGroups = [];
    private readonly Vector4[] planesArray = new Vector4[Frustum.PlaneCount];
    private Vector3[] resultLists = [];
    private DetailInfo[] detailInfos = [];
    private JobHandle jobHandle;
    private int updateGroupOffset;
    private bool isInitialized;
    private bool isDirty = true;

    /// <summary>How far the instances have moved together since they were registered.</summary>
    public Vector3 Offset { get; set; }

    public void Initialize()
    {
        if (!isInitialized)
            isInitialized = isDirty = true;
    }

    /// <summary>Waits for a running job and frees its data. Registrations stay.</summary>
    public void Dispose()
    {
        isInitialized = false;
        TryCompleteJob();
        (resultLists, detailInfos, updateGroupOffset) = ([], [], 0);
    }

    /// <param name="detailsPoints">The instances' world positions; the list is kept, not copied.</param>
    /// <param name="extents">Half the size of each instance's box.</param>
    /// <param name="observer">Gets the results.</param>
    /// <param name="margin">How far an instance may reach out of its box; it counts for the frustum, not for the size on screen.</param>
    /// <returns>The index for <see cref="RemoveDetailCulling"/>.</returns>
    public int AddDetailCulling(List<Vector3> detailsPoints, Vector3 extents, ITerrainDetailObserver observer, float margin = 0f)
    {
        var index = cullingGroups.FindIndex(static group => !group.isValid);
        if (index < 0)
        {
            index = cullingGroups.Count;
            cullingGroups.Add(new CullingGroup());
        }
        var group = cullingGroups[index];
        (group.observer, group.detailsPoints, group.extents, group.margin) = (observer, detailsPoints, extents, margin);
        isDirty = true;
        return index;
    }

    public void RemoveDetailCulling(int cullingGroupIndex)
    {
        if ((uint)cullingGroupIndex >= cullingGroups.Count)
            return;
        cullingGroups[cullingGroupIndex] = new CullingGroup();
        isDirty = true;
    }

    public void Culling(PipelineContext pipelineContext)
    {
        if (!isInitialized)
            return;
        TryUpdateDetailInfos();
        var setting = pipelineContext.terrainSetting.detail.cpuSetting;
        if (detailInfos.Length == 0 || (!setting.isSync && !CheckJobsCompleted()))
            return;
        TryCompleteJob();
        if (UpdateCullingGroups(setting.isSync ? SyncBudget : setting.maxStrideCost))
            ScheduleJob(pipelineContext, setting);
    }

    /// <summary>Culls for this very frame: waits for the job and hands out all results.</summary>
    internal void CullNow(PipelineContext context)
    {
        if (!isInitialized)
            return;
        TryUpdateDetailInfos();
        TryCompleteJob();
        // The observers may not have seen what changed in the last job.
        Array.Fill(resultLists, Untested);
        ScheduleJob(context, context.terrainSetting.detail.cpuSetting);
        TryCompleteJob();
        updateGroupOffset = 0;
        UpdateCullingGroups(SyncBudget);
    }

    public bool CheckJobsCompleted() => jobHandle.IsCompleted;

    public void TryCompleteJob()
    {
        jobHandle.Complete();
        jobHandle = default;
    }

    private void TryUpdateDetailInfos()
    {
        if (!isDirty)
            return;
        isDirty = false;
        TryCompleteJob();
        detailInfos = new DetailInfo[cullingGroups.Sum(static group => group.detailsPoints.Count)];
        resultLists = new Vector3[detailInfos.Length];
        Array.Fill(resultLists, Untested);
        var next = 0;
        foreach (var group in cullingGroups)
        {
            (group.offset, group.length) = (next, group.detailsPoints.Count);
            foreach (var point in group.detailsPoints)
                detailInfos[next++] = new DetailInfo(point, group.extents, group.margin);
        }
    }

    /// <summary>Hands out results until the budget is spent, to one slot at least.</summary>
    /// <returns>Whether the last slot has had its turn.</returns>
    private bool UpdateCullingGroups(int maxStrideCost)
    {
        var count = cullingGroups.Count;
        while (updateGroupOffset < count)
        {
            var group = cullingGroups[updateGroupOffset++];
            maxStrideCost -= group.observer?.OnCullingInvoke(resultLists, group.offset, group.length) ?? 0;
            if (maxStrideCost <= 0 && updateGroupOffset < count)
                return false;
        }
        updateGroupOffset = 0;
        return true;
    }

    private void ScheduleJob(PipelineContext context, DetailSetting.CpuSetting setting)
    {
        var cameraPos = Cameras.cameraCullingPosition;
        if (Terrains.IsSceneViewDebug(context))
        {
            cameraPos = Cameras.mainCamera!.ViewPosition;
            CameraUtility.GetFrustumPlanes(Cameras.mainCamera, planesArray);
        }
        else
        {
            Cameras.GetFrustumPlanes(context, planesArray);
        }

        // The job tests the instances where they were made.
        cameraPos -= Offset;
        foreach (ref var plane in planesArray.AsSpan())
            plane.W += Vector3.Dot(plane.Xyz(), Offset);
        var job = new CullJob(resultLists, detailInfos, planesArray, cameraPos, context.camera.FieldOfView, setting);
        jobHandle = Jobs.Schedule(job, detailInfos.Length, JobBatchSize);
    }

    private readonly record struct DetailInfo(Vector3 position, Vector3 extent, float margin);

    /// <summary>One registration, or a free slot.</summary>
    private sealed class CullingGroup
    {
        public ITerrainDetailObserver? observer;
        public List<Vector3> detailsPoints = [];
        public Vector3 extents;
        public float margin;
        public int offset;
        public int length;

        public bool isValid => observer is not null;
    }
}
