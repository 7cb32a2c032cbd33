using System.Numerics;
using SrpEngine.PVS;

namespace SrpEngine.LOD;

/// <summary>Measures the renderers on worker threads, and applies visibility, mesh, shader and material to a slice of them each frame.</summary>
public sealed class SceneLODCullingCPU : SceneLodCulling
{
    private readonly ScreenSizes screenSizes;
    private int curObjectIndex;
    private byte[]? shownSet;

    public SceneLODCullingCPU(GameObject cullingRoot, SRPSceneData? sceneData, SceneLODsData sceneLODsData, SceneLodMeshPool meshPool)
        : base(cullingRoot, sceneData, sceneLODsData, meshPool)
    {
        GatherRendererInfos();
        screenSizes = new ScreenSizes(boundsList);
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
        FollowRenderers(pipelineContext);
        var setting = pipelineContext.lodSetting.cpuCullingSetting;
        var hasJumped = HasJumped(pipelineContext.camera.Transform);
        if (hasJumped)
            screenSizes.Refresh(pipelineContext, useEvalute);
        else
            screenSizes.Update(pipelineContext, useEvalute);
        var cells = FindCells();
        ShowNewlyVisible(cells);

        // A load that starts here runs a script, which may dispose the culler.
        var updatesAll = hasJumped || setting.sync || setting.updateSceneObjPerFrame < 1;
        var count = updatesAll ? rendererList.Count : Math.Min(setting.updateSceneObjPerFrame, rendererList.Count);
        for (var i = 0; i < count && rendererList.Count > 0; i++)
        {
            var index = curObjectIndex;
            curObjectIndex = (index + 1) % rendererList.Count;
            UpdateRenderer(pipelineContext, index, cells);
        }
    }

    public override void Dispose()
    {
        screenSizes.Complete();
        base.Dispose();
    }

    protected override void OnMoved(PipelineContext context, int index)
    {
        screenSizes.Move(context, index, boundsList[index], useEvalute);
        UpdateRenderer(context, index, FindCells());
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

    private SRPSceneOcclusionCulling? FindCells() => SRPSceneOcclusionCulling.Find(cullingRoot.OrNull()?.Scene);

    /// <summary>The frustum doesn't matter here: what is out of view may cast a shadow into it, or come into view in the next frame.</summary>
    private void UpdateRenderer(PipelineContext context, int index, SRPSceneOcclusionCulling? cells)
    {
        var renderer = rendererList[index];
        if (!ApplyCell(renderer, SRPSceneOcclusionCulling.IsVisible(cells, renderer.sceneIndex)) || renderer.IsInValid() || !renderer.renderer.GameObject.ActiveInHierarchy)
            return;
        var setting = context.lodSetting.cpuCullingSetting;
        var info = data.GetMeshInfo(renderer.lodIndex);
        var screenSize = MathF.Abs(screenSizes[index]);
        var squaredDistance = Vector3.DistanceSquared(renderer.renderer.Transform.Position, context.camera.ViewPosition);
        var isTooSmall = IsBeyond(squaredDistance, setting.minCullDistance) && screenSize < info.cullScreenSize * setting.cullMulFactor;
        renderer.SetActive(!isTooSmall, isForceUpdateRendering: true);
        if (isTooSmall)
            return;

        renderer.UseShaderMid(context.optimize.useForwardMidLod && IsBeyond(squaredDistance, setting.minShaderMidDistance) && screenSize <= setting.shaderMidSize);
        ApplyMaterial(renderer, setting.materialSetting, screenSize, squaredDistance);
        var level = info.CalculateLodLevel(screenSize * setting.screenSizeMulFactor) + setting.levelOffset;
        UpdateLodRendererMeshLod(renderer, Math.Max(0, Math.Min(info.lodCount, level)));
    }
}
