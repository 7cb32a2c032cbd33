using System.Numerics;

namespace Brennik;

/// <summary>On a camera's object: culls renderers by their custom bounds; see <see cref="BrennikRenderer.SetCustomBounds"/>.</summary>
public sealed class CullingCamera : Behaviour
{
    private readonly Plane[] planes = new Plane[Frustum.PlaneCount];
    private Camera? cullCamera;

    protected override void OnCreate() => cullCamera = GetComponent<Camera>();

    protected override void OnBeforeCull()
    {
        if (cullCamera == null)
            return;
        GeometryUtilityHelper.ExtractPlanes(planes, cullCamera!.Projection * cullCamera.WorldToCamera);
        CullingManager.Instance.CullingRenderers(planes);
    }

    protected override void OnAfterRender() => CullingManager.Instance.RestoreRenderers();
}
