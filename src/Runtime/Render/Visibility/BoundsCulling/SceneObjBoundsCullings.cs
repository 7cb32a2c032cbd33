using System.Numerics;

namespace SrpEngine.Modules;

/// <summary>Tells movable scene objects when they enter or leave the main camera's frustum.</summary>
public sealed class SceneObjBoundsCullings : SteppedModule<SceneObjBoundsCullings>
{
    private readonly CullingCycle<CullingInfo> cycle = new(resultCapacity: 1024);
    private readonly Vector4[] planesArray = new Vector4[Frustum.PlaneCount];

    /// <summary>Returns the box's handle. The object counts as visible until a test finds it outside.</summary>
    public int AddCullingBounds(Vector3 center, Vector3 extents, ICulling? cullingObserver)
    {
        var slot = cycle.Add(out var index);
        slot.box = new CullingJobInfo(index, center, extents);
        slot.cullingObserver = cullingObserver;
        return index;
    }

    public void RemoveCullingBounds(int index) => cycle.Remove(index);

    public void UpdateCullingBounds(int index, Vector3 center, Vector3 extents) => cycle.Find(index)?.box = new CullingJobInfo(index, center, extents);

    public bool IsJobsCompleted() => cycle.IsJobCompleted;

    public override void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.CamerRenderEnd && pipelineContext.isMainCamera)
            Culling(pipelineContext);
    }

    public void Culling(PipelineContext pipelineContext)
    {
        var setting = pipelineContext.modulesSetting.sceneObjBoundsCullingSetting;
        if (!cycle.Advance(setting.budgetPerFrame))
            return;
        Cameras.GetFrustumPlanes(pipelineContext, planesArray);
        cycle.Schedule(new CullJob(cycle.JobInfos, planesArray, setting.useBoundsCulling, cycle.Results));
    }

    protected override void OnDispose() => cycle.Abort();

    private readonly struct CullJob(List<CullingJobInfo> cullingJobInfos, Vector4[] planes, bool useBoundsCulling, bool[] results) : IParallelJob
    {
        public void Execute(int index)
        {
            var box = cullingJobInfos[index];
            results[index] = !useBoundsCulling || CPUCullingUtility.TestPlanesAABB(planes, box.center, box.extents);
        }
    }

    private sealed class CullingInfo : CullingSlot
    {
        public ICulling? cullingObserver;

        public override int TrySyncToObserver()
        {
            if (lastSyncActiveState == isActive)
                return 0;
            lastSyncActiveState = isActive;
            if (isActive)
                cullingObserver?.InVisible();
            else
                cullingObserver?.OutVisible();
            return 0;
        }

        public override void Clear()
        {
            base.Clear();
            cullingObserver = null;
        }
    }
}
