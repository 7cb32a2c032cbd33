using System.Numerics;

namespace SrpEngine.Modules;

/// <summary>Tells actors and effects whether their boxes are active: near the main camera, or large enough on screen.</summary>
public sealed class BoundsCullings : SteppedModule<BoundsCullings>
{
    private readonly CullingCycle<CullingInfo> cycle = new(resultCapacity: 2048);

    /// <summary>Registers a box. Its observer hears the initial state once, and then of every change.</summary>
    /// <param name="center">In world space.</param>
    /// <param name="extents">Half the box's size.</param>
    /// <param name="cullingNear">The distance within which the box is always active.</param>
    /// <param name="sizeCulling">The relative screen height above which the box is active.</param>
    /// <param name="cullingObserver">Who is told.</param>
    /// <param name="observeParam">Handed back to the observer.</param>
    /// <param name="orignalAcitveState">The state until the first test.</param>
    /// <returns>The box's handle, valid until it is removed.</returns>
    public int AddCullingBounds(Vector3 center, Vector3 extents, float cullingNear, float sizeCulling,
        IBoundsCullingObserver? cullingObserver, int observeParam, bool orignalAcitveState)
    {
        var slot = cycle.Add(out var index);
        slot.box = new CullingJobInfo(index, center, extents, cullingNear, sizeCulling);
        slot.cullingObserver = cullingObserver;
        slot.observeParam = observeParam;
        slot.isActive = slot.lastSyncActiveState = orignalAcitveState;
        return index;
    }

    public void RemoveCullingBounds(int index) => cycle.Remove(index);

    public void UpdateCullingBounds(int index, Vector3 center, Vector3 extents, float cullingNear, float sizeCulling) =>
        cycle.Find(index)?.box = new CullingJobInfo(index, center, extents, cullingNear, sizeCulling);

    public bool IsJobsCompleted() => cycle.IsJobCompleted;

    public override void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.CamerRenderEnd && pipelineContext.isMainCamera && pipelineContext.modulesSetting.boundsCPUCulling.useBoundsCpuCulling)
            Culling(pipelineContext);
    }

    public void Culling(PipelineContext pipelineContext)
    {
        if (cycle.Advance(pipelineContext.modulesSetting.boundsCPUCulling.budgetPerFrame))
            cycle.Schedule(new CullJob(cycle.JobInfos, Cameras.cameraCullingPosition, pipelineContext.camera.FieldOfView, cycle.Results));
    }

    protected override void OnDispose() => cycle.Abort();

    private readonly struct CullJob(List<CullingJobInfo> cullingJobInfos, Vector3 cameraPos, float fov, bool[] results) : IParallelJob
    {
        public void Execute(int index)
        {
            var box = cullingJobInfos[index];
            results[index] = Vector3.DistanceSquared(cameraPos, box.center) <= box.cullingNear * box.cullingNear
                || CPUCullingUtility.SizeTestInEvalute(cameraPos, fov, box.center, box.extents, box.sizeCulling);
        }
    }

    private sealed class CullingInfo : CullingSlot
    {
        public IBoundsCullingObserver? cullingObserver;
        public int observeParam;
        private bool isSynced;

        public override int TrySyncToObserver()
        {
            if (isSynced && lastSyncActiveState == isActive)
                return 0;
            isSynced = true;
            lastSyncActiveState = isActive;
            return cullingObserver?.OnCullingInvoke(isActive, observeParam) ?? 0;
        }

        public override void Clear()
        {
            base.Clear();
            cullingObserver = null;
            isSynced = false;
        }
    }
}
