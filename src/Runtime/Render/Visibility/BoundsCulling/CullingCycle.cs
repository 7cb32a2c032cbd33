namespace SrpEngine.Modules;

/// <summary>
/// The slots of a culling module and their cycle: boxes are gathered under a per-frame budget, a job tests them all, and its
/// results are read at the start of the next gathering.
/// </summary>
internal sealed class CullingCycle<TSlot>(int resultCapacity) where TSlot : CullingSlot, new()
{
    private const int JobBatchSize = 32;

    private readonly List<TSlot> cullingInfos = [];
    private readonly Stack<int> freeSlotIndices = [];
    private bool isJobWaitComplete;
    private JobHandle jobHandle;
    private int cullingInfoUpdateOffset;

    /// <summary>The job's input. The main thread leaves it alone while the job runs.</summary>
    public List<CullingJobInfo> JobInfos { get; } = [];

    /// <summary>The job's output: whether the box at the same index of <see cref="JobInfos"/> passed.</summary>
    public bool[] Results { get; private set; } = new bool[resultCapacity];

    public bool IsJobCompleted => jobHandle.IsCompleted;

    public TSlot Add(out int index)
    {
        if (!freeSlotIndices.TryPop(out index))
        {
            index = cullingInfos.Count;
            cullingInfos.Add(new TSlot());
        }
        var slot = cullingInfos[index];
        slot.slotState = SlotState.Using;
        return slot;
    }

    public void Remove(int index)
    {
        if (Find(index) is not { } slot)
            return;
        slot.Clear();
        freeSlotIndices.Push(index);
    }

    /// <returns>Null for a free slot or an index out of range.</returns>
    public TSlot? Find(int index) =>
        (uint)index < cullingInfos.Count && cullingInfos[index].slotState != SlotState.Free ? cullingInfos[index] : null;

    /// <summary>Reads the last job's results and gathers as many slots as the budget allows, at least one.</summary>
    /// <returns>Whether all slots are gathered, so that the next job is due.</returns>
    public bool Advance(int budget)
    {
        if (!IsJobCompleted)
            return false;
        TryCompleteJob();
        return UpdateCullingJobInfos(budget);
    }

    public void Schedule<TJob>(in TJob job) where TJob : struct, IParallelJob
    {
        jobHandle = Jobs.Schedule(job, JobInfos.Count, JobBatchSize);
        isJobWaitComplete = true;
    }

    /// <summary>Waits for a running job and drops the round under way. Slots stay with their owners, who remove them.</summary>
    public void Abort()
    {
        jobHandle.Complete();
        isJobWaitComplete = false;
        JobInfos.Clear();
        cullingInfoUpdateOffset = 0;
        if (freeSlotIndices.Count == cullingInfos.Count)
        {
            cullingInfos.Clear();
            freeSlotIndices.Clear();
        }
        foreach (var slot in cullingInfos)
        {
            if (slot.slotState == SlotState.CullJobing)
                slot.slotState = SlotState.Using;
        }
    }

    private void TryCompleteJob()
    {
        if (!isJobWaitComplete)
            return;
        isJobWaitComplete = false;
        jobHandle.Complete();
        for (var index = 0; index < JobInfos.Count; index++)
        {
            // A slot that was removed or given to somebody else meanwhile must not get the old box's result.
            var slot = cullingInfos[JobInfos[index].slotIndex];
            if (slot.slotState != SlotState.CullJobing)
                continue;
            slot.slotState = SlotState.Using;
            slot.isActive = Results[index];
        }
        JobInfos.Clear();
    }

    private bool UpdateCullingJobInfos(int budget)
    {
        var count = cullingInfos.Count;
        if (count == 0)
            return false;
        while (cullingInfoUpdateOffset < count)
        {
            var slot = cullingInfos[cullingInfoUpdateOffset++];
            if (slot.slotState != SlotState.Using)
                continue;
            // Gathered before the observer runs, since the observer may remove its own slot.
            slot.slotState = SlotState.CullJobing;
            JobInfos.Add(slot.box);
            budget -= slot.TrySyncToObserver() + 1;
            if (budget <= 0)
                break;
        }
        if (cullingInfoUpdateOffset < count)
            return false;
        cullingInfoUpdateOffset = 0;
        if (JobInfos.Count > Results.Length)
            Results = new bool[JobInfos.Count * 2];
        return true;
    }
}
