/*
 * Keeps a list of registered planes and marks each as active or not for the current view.
 * OnCulling has to run first in a frame: it refreshes distances and screen sizes, sorts the list
 * and sets the marks. HasBigReflect and IsEnableReflection then just read what it left.
 */
using System.Numerics;
using SrpEngine.PVS;

namespace SrpEngine.Feature;

/// <summary>Chooses the planes that reflect in a frame, the largest on screen first.</summary>
internal sealed class PlanarReflectionCullings
{
    private readonly List<PlanarReflectionInfo> planarReflectionInfos = [];

    public void AddPlanar(Transform transform, bool isCull, int sceneIndex)
    {
        var renderer = transform.GetComponent<MeshRenderer>();
        if (renderer == null)
            return;
        // Removing first keeps one entry for each transform when a plane is added again.
        RemovePlanar(transform);
        // The bounds are taken once, here. A plane that moves later is culled by its old bounds
        // until it is added again.
        planarReflectionInfos.Add(new PlanarReflectionInfo(transform, renderer.Bounds, isCull, sceneIndex));
    }

    public void RemovePlanar(Transform transform) => planarReflectionInfos.RemoveAll(info => info.transform == transform);

    public void RemoveAllPlanars() => planarReflectionInfos.Clear();

    /// <summary>Culls the planes; true if any reflects.</summary>
    public bool OnCulling(PipelineContext context, float minShowCullScreenSize, float cullObjScale, int reflectNum)
    {
        SortPlanarList(Cameras.cameraFocusPosition, context.camera.FieldOfView);
        var frustum = Cameras.GetFrustumPlanes(context);
        var count = 0;
        foreach (var info in planarReflectionInfos)
        {
            // With reflectNum 2 and three visible planes of sizes 0.5, 0.3 and 0.2, the first two
            // reflect. Planes with isCull off skip the tests and the limit but still count, so
            // they can use up places for those sorted after them.
            info.active = !info.isCull || (count < reflectNum && IsVisible(info, frustum, minShowCullScreenSize, cullObjScale));
            if (info.active)
                count++;
        }
        return count > 0;
    }

    public bool HasBigReflect(float minUpdateSkyRTCullScreenSize)
    {
        foreach (var info in planarReflectionInfos)
        {
            if (info.active && info.screenSize > minUpdateSkyRTCullScreenSize)
                return true;
        }
        return false;
    }

    public bool IsEnableReflection(Transform transform)
    {
        foreach (var info in planarReflectionInfos)
        {
            if (info.transform == transform)
                return info.active;
        }
        // A transform that was never added doesn't reflect.
        return false;
    }

    private static bool IsVisible(PlanarReflectionInfo info, Vector4[] frustum, float minScreenSize, float cullObjScale)
    {
        if (!info.transform.GameObject.ActiveInHierarchy)
            return false;
        // A negative index means no baked visibility, so the test is skipped.
        if (info.sceneIndex >= 0 && !SRPSceneOcclusionCulling.IsOcclusionVisible(info.transform.GameObject, info.sceneIndex))
            return false;
        // Near planes pass without the size and frustum tests. With extents of 5 and 3 and a scale
        // of 2, that is up to a distance of 10.
        if (info.distance <= Math.Max(info.extents.X, info.extents.Z) * cullObjScale)
            return true;
        return info.screenSize >= minScreenSize
            && CPUCullingUtility.TestPlanesAABB(frustum, info.center, info.extents);
    }

    private void SortPlanarList(Vector3 cameraPos, float fov)
    {
        // Has to come before the culling loop, which uses each transform's object.
        planarReflectionInfos.RemoveAll(static info => info.transform == null);
        foreach (var info in planarReflectionInfos)
        {
            info.distance = Vector3.Distance(info.center, cameraPos);
            info.screenSize = SrpBoundsCal.SizeTestInEvalute(cameraPos, fov, info.center, info.extents);
        }
        // Descending order gives the limited places to the largest planes.
        planarReflectionInfos.Sort(static (a, b) => b.screenSize.CompareTo(a.screenSize));
    }
}
