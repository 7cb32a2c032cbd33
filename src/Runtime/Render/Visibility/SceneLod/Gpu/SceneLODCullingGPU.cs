namespace SrpEngine.LOD;

/// <summary>Tests all renderers in a compute kernel, reads the results back asynchronously and applies them within a budget.</summary>
public sealed partial class SceneLODCullingGPU : SceneLodCulling
{
    private const int StateChangeCost = 10, MeshChangeCost = 100;

    /// <summary>Marks a renderer whose result has not been applied in full.</summary>
    private static readonly VisibleObjectDataCS Unapplied = new(-1);

    private readonly Action<ReadbackResult> onReadback;
    private int[] visibleObjectDataList = [];
    private int[] appliedResults = [];
    private CullingState cullingState;
    private int handleObjectIndex;
    private bool isReadbackStale;

    public SceneLODCullingGPU(GameObject cullingRoot, SRPSceneData? sceneData, SceneLODsData sceneLODsData, SceneLodMeshPool meshPool)
        : base(cullingRoot, sceneData, sceneLODsData, meshPool) => onReadback = OnRequestAsyncReadback;

    private enum CullingState { WaitCulling, InCullingAndWaitReadback, StopCulling }

    public override void Culling(PipelineContext pipelineContext)
    {
        FollowRenderers(pipelineContext);
        UpdateRenderers(pipelineContext.lodSetting.gpuCullingSetting.budgetPerFrame);
        if (!IsCanExecuteCulling(pipelineContext))
            return;
        TryUpdateBuffer(pipelineContext);
        if (HasJumped(pipelineContext.camera.Transform))
            PrepareNewView(pipelineContext);
        if (cullingState == CullingState.WaitCulling && rendererList.Count > 0)
            CullingPass(pipelineContext);
    }

    public override void Dispose()
    {
        cullingState = CullingState.StopCulling;
        ClearCpBuffers();
        base.Dispose();
    }

    private bool IsCanExecuteCulling(PipelineContext context) =>
        (context.isMainCamera || context.isEditModeCamera) && !context.lodSetting.analyze.off && cullingState != CullingState.StopCulling;

    /// <summary>Gathers the renderers anew. They stay as authored until the first read-back.</summary>
    private void Regather()
    {
        ReleaseRenderers();
        ClearCpBuffers();
        if (!GatherRendererInfos())
        {
            Log.Error("[SceneLODCullingGPU] TryUpdateBuffer Fail");
            Dispose();
            return;
        }
        visibleObjectDataList = new int[rendererList.Count];
        Array.Fill(visibleObjectDataList, Unapplied.lodLevel);
        appliedResults = [.. visibleObjectDataList];
        handleObjectIndex = 0;
        isReadbackStale = cullingState == CullingState.InCullingAndWaitReadback;
    }

    private void OnRequestAsyncReadback(ReadbackResult request)
    {
        if (cullingState != CullingState.InCullingAndWaitReadback)
            return;
        cullingState = CullingState.WaitCulling;
        if (isReadbackStale)
            isReadbackStale = false;
        else if (request.HasError)
            Log.Error("[SceneLODCullingGPU] CullingRequestAsyncReadback Error");
        else
            TakeResults(request.GetData<int>());
    }

    /// <summary>What has come into view shows at once, all of it; the rest can wait for its turn.</summary>
    private void TakeResults(ReadOnlySpan<int> results)
    {
        results.CopyTo(visibleObjectDataList);
        for (var i = 0; i < rendererList.Count; i++)
        {
            i += visibleObjectDataList.AsSpan(i).CommonPrefixLength(appliedResults.AsSpan(i));
            if (i < rendererList.Count && new VisibleObjectDataCS(visibleObjectDataList[i]).IsVisible)
                UpdateLodRendererVisibility(rendererList[i], active: true, isForceUpdateRendering: false);
        }
    }

    /// <summary>Until there are results for the new view, shows all that is large enough in it, wherever the camera turns next.</summary>
    private void PrepareNewView(PipelineContext context)
    {
        var setting = context.lodSetting.gpuCullingSetting;
        var sizes = new ScreenSizeJob(context, Cameras.GetFrustumPlanes(context), setting.minDistance, nearSize: 1f, useEvalute: true);
        for (var i = 0; i < rendererList.Count; i++)
        {
            var info = data.GetMeshInfo(rendererList[i].lodIndex);
            var size = MathF.Abs(sizes.SizeOf(boundsList[i]));
            if (size >= info.cullScreenSize * setting.cullMulFactor && UpdateLodRendererVisibility(rendererList[i], active: true, isForceUpdateRendering: false))
                UpdateLodRendererMeshLod(rendererList[i], Math.Min(info.CalculateLodLevel(size * setting.screenSizeMulFactor), LODCore.MaxLodLevel - 1));
        }
        Array.Fill(visibleObjectDataList, Unapplied.lodLevel);
        Array.Fill(appliedResults, Unapplied.lodLevel);
        isReadbackStale = cullingState == CullingState.InCullingAndWaitReadback;
    }

    private void UpdateRenderers(int budget)
    {
        var cost = 0;
        while (handleObjectIndex < rendererList.Count && (budget < 1 || cost <= budget))
        {
            // Most results are those of the last frame; comparing the two arrays skips them without touching a renderer.
            handleObjectIndex += visibleObjectDataList.AsSpan(handleObjectIndex).CommonPrefixLength(appliedResults.AsSpan(handleObjectIndex));
            if (handleObjectIndex < rendererList.Count)
                cost += Apply(handleObjectIndex++);
        }
        if (handleObjectIndex >= rendererList.Count)
            handleObjectIndex = 0;
    }

    /// <returns>The cost of the changes.</returns>
    private int Apply(int index)
    {
        var renderer = rendererList[index];
        var result = new VisibleObjectDataCS(visibleObjectDataList[index]);
        var cost = UpdateLodRendererVisibility(renderer, result.IsVisible, !result.CastsShadow) ? StateChangeCost : 0;
        cost += UpdateShadowCaster(renderer, result.CastsShadow) ? StateChangeCost : 0;
        cost += UpdateLodRendererShaderLod(renderer, result.ShaderLevel) ? StateChangeCost : 0;
        cost += UpdateLodRendererMeshLod(renderer, result.MeshLevel) ? MeshChangeCost : 0;
        var awaitsMesh = (result.IsVisible || result.CastsShadow) && renderer.GetLodLevel() != result.MeshLevel && !renderer.IsInValid();
        appliedResults[index] = (awaitsMesh ? Unapplied : result).lodLevel;
        return cost;
    }

    /// <summary>A result of the kernel, with one decision in each decimal digit.</summary>
    private readonly record struct VisibleObjectDataCS(int lodLevel)
    {
        public bool IsVisible => lodLevel % 10 == 1;

        public int MeshLevel => lodLevel / 10 % 10;

        public int ShaderLevel => lodLevel / 100 % 10;

        public bool CastsShadow => lodLevel / 1000 % 10 == 1;
    }
}
