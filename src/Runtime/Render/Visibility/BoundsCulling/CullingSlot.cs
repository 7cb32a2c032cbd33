using System.Numerics;

namespace SrpEngine.Modules;

/// <summary>A registered box with its last test result; a subclass knows whom to tell.</summary>
internal abstract class CullingSlot
{
    public CullingJobInfo box;
    public SlotState slotState;
    public bool isActive = true;
    public bool lastSyncActiveState = true;

    /// <summary>Tells the observer of a changed result.</summary>
    /// <returns>The cost of the observer's work.</returns>
    public abstract int TrySyncToObserver();

    public virtual void Clear()
    {
        slotState = SlotState.Free;
        isActive = lastSyncActiveState = true;
    }
}

/// <summary>What a culling job reads of a slot. The frustum test ignores the two thresholds.</summary>
internal readonly record struct CullingJobInfo(int slotIndex, Vector3 center, Vector3 extents, float cullingNear = 0f, float sizeCulling = 0f);
