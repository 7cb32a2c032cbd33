using System.Numerics;
using SrpEngine.PVS;

namespace SrpEngine.LOD;

/// <summary>Measures the renderers on worker threads, and applies visibility, mesh, shader and material to a slice of them each frame.</summary>
public sealed class SceneLODCullingCPU : SceneLodCulling
{
    private const float FullSize = 1f;

    private readonly GameObject cullingRoot;
    private readonly ScreenSizes screenSizes;
    private int curObjectIndex;
    private byte[]? shownSet;

    public SceneLODCullingCPU(GameObject cullingRoot, SRPSceneData? sceneData, SceneLODsData sceneLODsData, SceneLodMeshPool meshPool)
        : base(cullingRoot, sceneData, sceneLODsData, meshPool)
    {
        this.cullingRoot = cullingRoot;
        var bounds = new List<Bounds>(sceneLODsData.keyList.Count);
        if (!GatherRendererInfos(bounds))
            ReleaseRenderers();
        screenSizes = new ScreenSizes(bounds, initialSize: FullSize, nearSize: FullSize);
    }

    public override void SetDirty()
    {
        base.SetDirty();
        foreach (var renderer in rendererList)
            renderer.RevertAll();
    }

    public override void Culling(PipelineContext pipelineContext)
    {
        if (!pipelineContext.isMainCamera || rendererList.Count == 0)
            return;
        FreeChangedRenderers();
        var setting = pipelineContext.lodSetting.cpuCullingSetting;
        if (ShowAllAfterJump(pipelineContext.camera.Transform))
            screenSizes.Reset();
        screenSizes.Update(pipelineContext, setting.minDistance, useEvalute, setting.sync);

        var count = setting.sync || setting.updateSceneObjPerFrame < 1 ? rendererList.Count : Math.Min(setting.updateSceneObjPerFrame, rendererList.Count);
        var cameraPosition = pipelineContext.camera.Transform.Position;

        var cells = SRPSceneOcclusionCulling.Find(cullingRoot.OrNull()?.Scene);
        ShowNewlyVisible(cells);

        // A load that starts here runs a script, which may dispose the culler.
        for (var i = 0; i < count && rendererList.Count > 0; i++)
        {
            var index = curObjectIndex;
            curObjectIndex = (index + 1) % rendererList.Count;
            UpdateRenderer(pipelineContext, rendererList[index], SRPSceneOcclusionCulling.IsVisible(cells, rendererList[index].sceneIndex), screenSizes[index], cameraPosition);
        }
    }

    public override void Dispose()
    {
        screenSizes.Complete();
        base.Dispose();
    }

    private static bool IsBeyond(float squaredDistance, float limit) => squaredDistance > limit * limit;

    /// <returns>False if the camera's cell hides the renderer.</returns>
    private static bool ApplyCell(LODRenderer renderer, bool isVisible)
    {
        // What a cell has hidden returns even outside the frustum, since its shadow may fall inside.
        if (!isVisible || renderer.IsHiddenByCell)
            UpdateLodRendererVisibility(renderer, isVisible, isForceUpdateRendering: true);
        renderer.IsHiddenByCell = !isVisible;
        return isVisible;
    }

    private static void ApplyMaterial(LODRenderer renderer, LodSetting.MaterialSetting setting, float screenSize, float squaredDistance)
    {
        if (!setting.openLowMaterial || !IsBeyond(squaredDistance, setting.minDistance))
            renderer.RevertSharedMat();
        else if (screenSize <= setting.lowScreenSize || IsBeyond(squaredDistance, setting.maxLowDistance))
            renderer.SwitchLowMat();
        else if (screenSize <= setting.midScreenSize || IsBeyond(squaredDistance, setting.maxMidDistance))
            renderer.SwitchMidMat();
        else
            renderer.RevertSharedMat();
    }

    /// <summary>What another cell brings into view shows at once, all of it; what it hides can wait for its turn.</summary>
    private void ShowNewlyVisible(SRPSceneOcclusionCulling? cells)
    {
        var set = cells.OrNull()?.VisibleSet;
        if (ReferenceEquals(set, shownSet))
            return;
        shownSet = set;
        foreach (var renderer in rendererList)
        {
            if (renderer.IsHiddenByCell && SRPSceneOcclusionCulling.IsVisible(cells, renderer.sceneIndex))
                ApplyCell(renderer, isVisible: true);
        }
    }

    private void UpdateRenderer(PipelineContext context, LODRenderer renderer, bool isCellVisible, float screenSize, Vector3 cameraPosition)
    {
        if (!ApplyCell(renderer, isCellVisible) || renderer.IsInValid() || !renderer.renderer.GameObject.ActiveInHierarchy)
            return;
        var setting = context.lodSetting.cpuCullingSetting;
        var info = data.GetMeshInfo(renderer.lodIndex);
        if (screenSize < 0f)
        {
            // Out of view, but its shadow may be seen.
            ApplyMesh(renderer, info, setting, -screenSize);
            return;
        }
        var squaredDistance = Vector3.DistanceSquared(renderer.renderer.Transform.Position, cameraPosition);
        var isTooSmall = IsBeyond(squaredDistance, setting.minCullDistance) && screenSize < info.cullScreenSize * setting.cullMulFactor;
        renderer.SetActive(!isTooSmall, isForceUpdateRendering: true);
        if (isTooSmall)
            return;

        renderer.UseShaderMid(context.optimize.useForwardMidLod && IsBeyond(squaredDistance, setting.minShaderMidDistance) && screenSize <= setting.shaderMidSize);
        ApplyMaterial(renderer, setting.materialSetting, screenSize, squaredDistance);
        ApplyMesh(renderer, info, setting, screenSize);
    }

    private void ApplyMesh(LODRenderer renderer, SceneMeshInfo info, LodSetting.CpuCullingSetting setting, float screenSize)
    {
        var level = info.CalculateLodLevel(screenSize * setting.screenSizeMulFactor) + setting.levelOffset;
        UpdateLodRendererMeshLod(renderer, Math.Max(0, Math.Min(info.lodCount, level)));
    }
}
