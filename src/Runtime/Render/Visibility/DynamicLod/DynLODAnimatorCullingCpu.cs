using System.Numerics;
using SrpEngine.LOD;
using SrpEngine.PVS;

namespace SrpEngine.DynLOD;

/// <summary>Parks the animated objects that are outside the frustum, hidden by the camera's cell, or too small.</summary>
public sealed class DynLODAnimatorCullingCpu : ParkingCulling
{
    /// <summary>The size given to objects near the camera; nothing this large is parked for its size.</summary>
    private const float NearSize = 2f;

    private readonly DynLODAnimatorSceneData data;
    private readonly List<Animator> animators = [];
    private readonly Vector4[] frustumPlanes = new Vector4[Frustum.PlaneCount];

    public DynLODAnimatorCullingCpu(DynLODAnimatorSceneData data, GameObject cullingRoot, GameObject cullingRootBack, SRPSceneData? sceneData)
        : base(cullingRoot, cullingRootBack)
    {
        this.data = data;
        GatherRendererInfos(sceneData, data.keyList, data.bounds, AddAnimator);
    }

    public override void Culling(PipelineContext pipelineContext)
    {
        if (!pipelineContext.isMainCamera)
            return;
        var setting = pipelineContext.lodSetting.cpuCullingSetting;
        Cameras.GetFrustumPlanes(pipelineContext, frustumPlanes);
        var sizes = new ScreenSizeJob(pipelineContext, frustumPlanes, setting.minAnimatorCullDistance, NearSize, useEvalute: true);
        var cells = FindCells();
        for (var i = 0; i < animators.Count; i++)
        {
            var isHiddenByCell = Locate(i, out var bounds) && !SRPSceneOcclusionCulling.IsVisible(cells, objects[i].SceneIndex);
            var size = sizes.SizeOf(bounds);
            var isTooSmall = size < NearSize && size * setting.screenSizeAnimatorMulFactor < data.GetAvatarSceneInfo(i).cullScreenSize;
            Park(i, size < 0f || isTooSmall || isHiddenByCell);
        }
    }

    public override void Dispose()
    {
        for (var i = 0; i < animators.Count; i++)
            Park(i, false);
    }

    private void Park(int index, bool isParked)
    {
        if (SetParked(index, isParked) && animators[index] != null)
            Animator.CullingModeState.Drive(animators[index], isParked ? AnimatorCullingMode.CullCompletely : AnimatorCullingMode.CullUpdateTransforms);
    }

    /// <returns>What is wrong with the object, or null.</returns>
    private string? AddAnimator(Transform transform)
    {
        var animator = transform.GetComponent<Animator>();
        if (animator == null)
            return $"[SceneLOD] animator 组件丢失！请点击构建数据！{transform.Name}";
        if (!data.IsComplete(animators.Count))
            return $"[SceneLOD] The data lacks the bounds or the size of '{transform.Name}'; bake it again.";

        // Under an inactive back root it would start over each time it returns.
        animator.KeepStateOnDisable = true;
        animators.Add(animator);
        return null;
    }
}
