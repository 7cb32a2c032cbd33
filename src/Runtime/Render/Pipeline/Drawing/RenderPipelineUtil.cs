namespace SrpEngine;

/// <summary>Culling, draw-settings and blit helpers shared by the pipeline and its features.</summary>
public static class RenderPipelineUtil
{
    private const ObjectData LitObjects = ObjectData.LightProbe | ObjectData.ReflectionProbes | ObjectData.Lightmaps
        | ObjectData.LightData | ObjectData.OcclusionProbe | ObjectData.ShadowMask;

    private const uint LimitedToPerfect = (uint)RenderingLayerMask.DefaultLimitInPQ;
    private const uint LimitedToGood = (uint)RenderingLayerMask.DefaultLimitInGQ;
    private const uint LimitedToNormal = (uint)RenderingLayerMask.DefaultLimitInNQ;

    private static readonly int mainTexId = Shader.Id("_MainTex");

    /// <summary>The main light's index among the visible ones: the scene's sun, else the strongest directional light, else −1.</summary>
    public static int GetMainLightIndex(PipelineContext context)
    {
        var sun = SceneEnvironment.Sun;
        var best = -1;
        var strength = 0f;
        var lights = context.visibleLights;
        for (var i = 0; i < lights.Length; i++)
        {
            if (lights[i].Type != LightType.Directional || lights[i].Light is not { } light || light == null)
                continue;
            if (light == sun)
                return i;
            if (light.Intensity <= strength)
                continue;
            strength = light.Intensity;
            best = i;
        }
        return best;
    }

    /// <summary>Settings for drawing the passes with these tags, lit by everything that the camera sees.</summary>
    public static DrawSettings CreateDrawingSettings(PipelineContext context, List<int> shaderTagIdList, SortFlags sortingCriteria)
    {
        if (shaderTagIdList.Count == 0)
        {
            Log.Error("CreateDrawingSettings Error!");
            return default;
        }
        TryGetOptimizeSortingCriteria(context, ref sortingCriteria);
        var settings = new DrawSettings(shaderTagIdList[0], context.camera, sortingCriteria)
        {
            ObjectData = context.additionalLightCount > 0 ? LitObjects | ObjectData.LightIndices : LitObjects,
        };
        for (var i = 1; i < shaderTagIdList.Count; i++)
            settings.AddTag(shaderTagIdList[i]);
        return settings;
    }

    /// <summary>Replaces a common sort order with the one that the settings prefer.</summary>
    public static void TryGetOptimizeSortingCriteria(PipelineContext context, ref SortFlags sortingCriteria)
    {
        var sort = context.optimize.sortSettting;
        if (!sort.useSortOptimize)
            return;
        sortingCriteria = sortingCriteria switch
        {
            SortFlags.CommonOpaque => sort.opaqueSortingCriteria,
            SortFlags.CommonTransparent => sort.transparentSortingCriteria,
            _ => sortingCriteria,
        };
    }

    /// <param name="context">The context whose camera is culled for.</param>
    /// <param name="isSimpleCull">Finds renderers and lights, nothing else.</param>
    /// <param name="isReflection">Whether the image is a reflection, in which more may show than in the camera's own.</param>
    public static CullingResults GetCullingResults(PipelineContext context, bool isSimpleCull, bool isReflection = false)
    {
        var parameters = context.camera.GetCullingParameters();
        parameters.IsOtherView = isReflection || !(context.isMainCamera || context.isEditModeCamera);
        if (parameters.IsOtherView && (Cameras.mainCamera.OrNull()?.CullingMask & parameters.CullingMask) != 0)
            context.lastOtherViewFrame = Time.FrameCount;
        parameters.ShadowDistance = context.shadowSetting.shadowDistance;
        if (isSimpleCull)
            parameters.Options = CullingOptions.None;
        else
            parameters.Options &= ~(CullingOptions.OcclusionCulling | CullingOptions.Stereo);
        if (!context.shadowSetting.isSupportShadow)
            parameters.Options &= ~CullingOptions.ShadowCasters;
        return context.context.Cull(parameters);
    }

    /// <summary>Creates a draw filter. The default rendering layers also include the limited layers that the quality level allows.</summary>
    public static DrawFilter CreateFilteringSettings(PipelineContext context, RenderQueueRange renderQueueRange, uint layerMask, uint renderingLayerMask)
    {
        if ((renderingLayerMask & (uint)(RenderingLayerMask.Default | RenderingLayerMask.DefaultMidLod)) != 0)
            renderingLayerMask |= GetQualityLayers(context);
        return new DrawFilter(renderQueueRange.LowerBound, renderQueueRange.UpperBound, layerMask, renderingLayerMask);
    }

    /// <summary>Blits a texture into the camera's viewport of its target.</summary>
    public static void BlitToBackBuffer(PipelineContext context, CommandBuffer cmd, TargetId colorRT, Material material)
    {
        cmd.SetKeyword(ShaderKeywordStrings.LinearToSRGBConversion, GraphicsCapabilities.DisplayNeedsConversion);
        RenderTarget.WrapperTarget(cmd, TargetId.Camera, RenderBufferAction.ColorOnlyStore, TargetId.Camera, RenderBufferAction.DepthNoLoadNoStore);
        BlitInDrawMesh(context, cmd, colorRT, material);
    }

    /// <summary>Appends a blit of the image into the other intermediate target, which becomes the current one, and runs and releases the buffer.</summary>
    public static void BlitToNextIntermediate(PipelineContext context, CommandBuffer cmd, Material material, int pass = -1)
    {
        var source = RenderTarget.Instance.GetIntermediateColorRT();
        cmd.Blit(source, RenderTarget.Instance.NextIntermediateColorRT(context, RenderBufferAction.ColorOnlyStore), material, pass);
        RunAndRevertTarget(context, cmd);
    }

    /// <summary>Runs and releases a buffer that binds targets of its own, then binds the camera's again.</summary>
    public static void RunAndRevertTarget(PipelineContext context, CommandBuffer cmd)
    {
        context.Run(cmd);
        RenderTarget.Instance.RevertRenderTarget(context);
    }

    /// <summary>Blits a texture into the camera's viewport of the bound target. The material sees it as "_MainTex".</summary>
    public static void BlitInDrawMesh(PipelineContext context, CommandBuffer cmd, TargetId colorRT, Material material) =>
        BlitInDrawMesh(context, cmd, colorRT, material, RenderTarget.Instance.Area);

    internal static void BlitInDrawMesh(PipelineContext context, CommandBuffer cmd, TargetId colorRT, Material material, Rect area)
    {
        var camera = context.camera;
        cmd.SetGlobalTexture(mainTexId, colorRT);
        cmd.SetViewAndProjection(Matrix4.Identity, Matrix4.Identity);
        cmd.SetViewport(area);
        cmd.DrawMesh(RenderingUtils.fullscreenMesh, Matrix4.Identity, material);
        cmd.SetViewAndProjection(camera.WorldToCamera, camera.Projection);
        // Materials without a texture of their own would otherwise sample this global.
        cmd.SetGlobalTexture(mainTexId, TargetId.None);
        context.context.Execute(cmd);
    }

    public static void SetKeyword(PipelineContext context, string cmdName, string keywordName, bool value)
    {
        var commands = CommandBuffer.Get(cmdName);
        commands.SetKeyword(keywordName, value);
        context.Run(commands);
    }

    private static uint GetQualityLayers(PipelineContext context)
    {
        if (context.quality.useHighQualityLevel || context.isUIcamera || context.isUISceneCamera)
            return LimitedToPerfect | LimitedToGood | LimitedToNormal;
        return context.quality.qualityLevel switch
        {
            SRPQualityLevel.Perfect => LimitedToPerfect | LimitedToGood | LimitedToNormal,
            SRPQualityLevel.Good => LimitedToGood | LimitedToNormal,
            SRPQualityLevel.Normal => LimitedToNormal,
            _ => 0,
        };
    }
}
