using System.Numerics;

namespace SrpEngine.Modules;

/// <summary>
/// Tells movable scene objects whether the main camera sees them. After each of its frames a budget of slots is visited in turn:
/// each is told the result of its previous test and tested again. A box test costs less than handing it to a worker thread.
/// </summary>
public sealed class SceneObjBoundsCullings : Singleton<SceneObjBoundsCullings>, IRenderModule, IExecute
{
    private readonly List<CullingInfo> cullingInfos = [];
    private readonly Stack<int> freeSlotIndices = [];
    private bool isInitialized;
    private int cullingInfoUpdateOffset;

    public void Initialize()
    {
        if (isInitialized)
            return;
        isInitialized = true;
        Executers.Instance.AddExecuter(this, true);
    }

    public void Dispose()
    {
        if (!isInitialized)
            return;
        isInitialized = false;
        Executers.Instance.RemoveExectuter(this);
    }

    /// <summary>Returns the slot. The object counts as visible until a test finds it outside.</summary>
    public int AddCullingBounds(Vector3 center, Vector3 extents, ICulling cullingObserver)
    {
        if (!freeSlotIndices.TryPop(out var index))
        {
            index = cullingInfos.Count;
            cullingInfos.Add(new CullingInfo());
        }
        var slot = cullingInfos[index];
        (slot.bounds, slot.cullingObserver) = (new Bounds(center, extents), cullingObserver);
        slot.isActive = slot.lastSyncActiveState = true;
        return index;
    }

    public void RemoveCullingBounds(int index)
    {
        if (Slot(index) is not { cullingObserver: not null } slot)
            return;
        slot.cullingObserver = null;
        freeSlotIndices.Push(index);
    }

    public void UpdateCullingBounds(int index, Vector3 center, Vector3 extents) => Slot(index)?.bounds = new Bounds(center, extents);

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.CamerRenderEnd && pipelineContext.isMainCamera)
            Culling(pipelineContext);
    }

    private CullingInfo? Slot(int index) => (uint)index < cullingInfos.Count ? cullingInfos[index] : null;

    private void Culling(PipelineContext context)
    {
        var setting = context.modulesSetting.sceneObjBoundsCullingSetting;
        Span<Plane> planes = stackalloc Plane[Frustum.PlaneCount];
        context.camera.GetFrustumPlanes(planes);
        var count = cullingInfos.Count;
        for (var budget = Math.Max(setting.budgetPerFrame, 1); budget > 0 && cullingInfoUpdateOffset < count;)
        {
            var slot = cullingInfos[cullingInfoUpdateOffset++];
            if (slot.cullingObserver is not { } observer)
                continue;
            budget--;
            var (previous, wasTold) = (slot.isActive, slot.lastSyncActiveState);
            slot.lastSyncActiveState = previous;
            slot.isActive = !setting.useBoundsCulling || Frustum.Intersects(planes, slot.bounds);
            if (previous && !wasTold)
                observer.InVisible();
            else if (!previous && wasTold)
                observer.OutVisible();
        }
        if (cullingInfoUpdateOffset >= count)
            cullingInfoUpdateOffset = 0;
    }

    private sealed class CullingInfo
    {
        public Bounds bounds;

        /// <summary>Null in a free slot.</summary>
        public ICulling? cullingObserver;

        public bool isActive;
        public bool lastSyncActiveState;
    }
}
