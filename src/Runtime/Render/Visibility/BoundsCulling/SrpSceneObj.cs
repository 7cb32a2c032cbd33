using System.Numerics;

namespace SrpEngine.Modules;

/// <summary>A movable object's handle in <see cref="SceneObjBoundsCullings"/>.</summary>
public class SrpSceneObj(Vector3 center, Vector3 extents) : ICulling
{
    private const int NotRegistered = -1;

    public Action<bool>? visibleChangedCallBack;

    private int cullingId = NotRegistered;
    private Vector3 center = center;
    private Vector3 extents = extents;

    private bool IsRegistered => cullingId != NotRegistered;

    public void Enable()
    {
        if (!IsRegistered)
            cullingId = SceneObjBoundsCullings.Instance.AddCullingBounds(center, extents, this);
    }

    public void Disable()
    {
        if (IsRegistered)
            SceneObjBoundsCullings.Instance.RemoveCullingBounds(cullingId);
        cullingId = NotRegistered;
    }

    public void Dispose() => Disable();

    public void SetCullingBounds(Vector3 center, Vector3 extents)
    {
        (this.center, this.extents) = (center, extents);
        if (IsRegistered)
            SceneObjBoundsCullings.Instance.UpdateCullingBounds(cullingId, center, extents);
    }

    public void UpdateCenter(Vector3 center) => SetCullingBounds(center, extents);

    public virtual void InVisible() => OnVisibleChanged(true);

    public virtual void OutVisible() => OnVisibleChanged(false);

    public void OnVisibleChanged(bool visible) => visibleChangedCallBack.Raise(visible);
}
