using System.Numerics;

namespace SrpEngine.Modules;

/// <summary>Lists a character's renderers with a low mesh for each, shown while the character is far away and small on screen.</summary>
public sealed partial class SRPActor : Behaviour, IBoundsCullingObserver
{
    private const int NotRegistered = -1;
    private const int SwapCost = 5;

    /// <summary>The asset's category, for authoring tools.</summary>
    public int assetMask = 1;
    public LODItem[] lodItems = [];

    /// <summary>Loads the low meshes asynchronously.</summary>
    public bool async = true;

    private bool isEnabled = true;
    private Vector3 boundsExtents;
    private Vector3 offset;
    private int cullingId = NotRegistered;
    private bool isNearDistance = true;
    private float screenSize;

    /// <summary>Keeps the full meshes, as for a model shown inside the UI.</summary>
    public bool ForceUseHighMesh
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (!IsAddedCulling())
                return;
            foreach (var item in lodItems)
                item.SetUseLowMesh(!value && !isNearDistance);
        }
    }

    /// <summary>Takes the actor into LOD, or out of it with its full meshes.</summary>
    public void SetEnable(bool enable)
    {
        if (isEnabled == enable)
            return;
        isEnabled = enable;
        if (enable)
            Actors.Instance.AddActor(this);
        else
            Actors.Instance.RemoveActor(this);
    }

    public bool IsAddedCulling() => cullingId != NotRegistered;

    public Vector3 GetBoundsCenter() => Transform.Position + offset;

    public void AddCullingBounds()
    {
        RemoveCullingBounds();
        isNearDistance = true;
        FollowItems();
        cullingId = BoundsCullings.Instance.AddCullingBounds(GetBoundsCenter(), boundsExtents, cullingNear: 0f, screenSize, this, 0, true);
    }

    public void RemoveCullingBounds()
    {
        if (!IsAddedCulling())
            return;
        BoundsCullings.Instance.RemoveCullingBounds(cullingId);
        cullingId = NotRegistered;
        isNearDistance = true;
    }

    /// <summary>Leaves culling, restores the full meshes and releases the low ones.</summary>
    public void Dispose()
    {
        RemoveCullingBounds();
        isNearDistance = true;
        foreach (var item in lodItems)
            item.Dispose();
    }

    /// <summary>Moves the actor's box and brings its meshes in line with the last culling result.</summary>
    /// <param name="screenFactor">Multiplies the screen size below which the low meshes show.</param>
    /// <param name="distance">Within this distance the full meshes always show.</param>
    /// <returns>The cost.</returns>
    public int UpdateActor(float screenFactor, float distance)
    {
        var cost = 1;
        if (IsAddedCulling())
        {
            FollowItems();
            BoundsCullings.Instance.UpdateCullingBounds(cullingId, GetBoundsCenter(), boundsExtents, distance, screenSize * screenFactor);
            cost++;
        }
        foreach (var item in lodItems)
        {
            if (isNearDistance || ForceUseHighMesh || !item.IsMeasured)
                cost += item.SetUseLowMesh(false) ? SwapCost : 0;
            else if (!item.IsLowMeshUsed)
                cost += ShowLowMesh(item);
        }
        return cost;
    }

    public int OnCullingInvoke(bool active, int param)
    {
        isNearDistance = active;
        return 1;
    }

    protected override void OnCreate()
    {
        foreach (var item in lodItems)
        {
            screenSize = MathF.Max(screenSize, item.screenSize);
            item.Initialize();
        }
        FollowItems();
    }

    protected override void OnStart()
    {
        if (isEnabled)
            Actors.Instance.AddActor(this);
    }

    /// <summary>The next use begins with the full meshes, wherever this one ended.</summary>
    protected override void OnFreed()
    {
        ForceUseHighMesh = false;
        Dispose();
    }

    protected override void OnDestroy() => Actors.Instance.RemoveActor(this);

    /// <summary>Fits the box around the items, which scripts may scale, even from nothing.</summary>
    private void FollowItems()
    {
        Bounds? union = null;
        foreach (var item in lodItems)
        {
            if (item.renderer == null)
                continue;
            var bounds = item.FullMeshBounds();
            if (union is { } others)
                bounds.Encapsulate(others);
            union = bounds;
        }
        offset = union.GetValueOrDefault().Center - Transform.Position;
        boundsExtents = union.GetValueOrDefault().Extents;
    }

    private int ShowLowMesh(LODItem item)
    {
        var pool = Actors.Instance.ActorMeshPool;
        item.AddLowMeshRef();
        if (!pool.TryGetMesh(item.key, out var mesh))
        {
            pool.LoadMesh(item, async);
            return 1;
        }
        item.SetLowMesh(mesh);
        item.SetUseLowMesh(true);
        return item.IsLowMeshUsed ? SwapCost : 1;
    }
}
