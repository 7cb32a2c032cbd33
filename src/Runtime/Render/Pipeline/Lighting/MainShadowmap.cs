using System.Numerics;

namespace SrpEngine;

/// <summary>
/// The step that draws the main light's shadow map, with an atlas tile for each cascade. Only the first camera of a
/// frame has shadows.
/// </summary>
public sealed partial class MainShadowmap : IExecute
{
    private const int k_ShadowmapBufferBits = 16;

    private static readonly string[] ReceiverKeywords =
    [
        ShaderKeywordStrings.MainLightShadows,
        ShaderKeywordStrings.MainLightShadowCascades,
        ShaderKeywordStrings.SoftShadows,
        ShaderKeywordStrings.MainLightShadowScreen,
    ];

    [OutlivesRestart] private static MainShadowmap impl = null!;

    private readonly CSMData csmData = new();
    private RenderTexture? shadowmap;
    private int shadowmapWidth;
    private int shadowmapHeight;
    private bool isUseScreenShadow;
    private bool isUseScreenSoftShadow;
    private bool isSoftShadows;

    /// <summary>The map lacks the shadows that the camera it was drawn for doesn't see.</summary>
    private bool isForOneView;

    public MainShadowmap() => impl = this;

    public AttributeFlag GetAttributeFlag(PipelineContext context) =>
        context.shadowSetting.isSupportShadow && context.shadowSetting.useScreenShadow && CanHaveShadows(context)
            ? AttributeFlag.Intermediate | AttributeFlag.DepthMap
            : AttributeFlag.None;

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.PipelineDispose)
        {
            // Whatever draws next must not sample the released shadow map.
            foreach (var keyword in ReceiverKeywords)
                Shader.DisableKeyword(keyword);
            ReleaseShadowmap();
        }
        else if (processStep == ProcessStep.CameraRenderBegin)
        {
            // Only the camera that draws the shadow map has the intermediate and depth textures that resolving needs.
            isUseScreenShadow = false;
        }
        else if (processStep == ProcessStep.CamerRender && CanHaveShadows(pipelineContext))
        {
            if (CalcShadowIsOpening(pipelineContext))
                DrawShadowmap(pipelineContext);
            else
                DisableShadows(pipelineContext);
        }
        else if (processStep == ProcessStep.CamerRender && isForOneView && shadowmap != null
            && pipelineContext.lastOtherViewFrame == Time.FrameCount && pipelineContext.mainLightIndex >= 0)
        {
            DrawCascades(pipelineContext, isForOneView: false);
        }
        else if (processStep == ProcessStep.CamerRenderEnd && pipelineContext.isUISceneCamera && pipelineContext.shadowSetting.useScreenShadow)
        {
            // The cameras that draw no shadow map of their own don't look shadows up while the world's are resolved on the screen.
            Shader.DisableKeyword(ShaderKeywordStrings.MainLightShadows);
        }
    }

    private static bool CanHaveShadows(PipelineContext context) =>
        context.isMainCamera || context.isEditModeCamera || context.isUISceneCamera;

    private void DisableShadows(PipelineContext context)
    {
        var commands = CommandBuffer.Get("ClearShadowState");
        foreach (var keyword in ReceiverKeywords)
            commands.DisableKeyword(keyword);
        context.Run(commands);
        ReleaseShadowmap();
    }

    /// <summary>Whether there is anything to draw; computes the map's size and the light's views if so.</summary>
    private bool CalcShadowIsOpening(PipelineContext context)
    {
        var setting = context.shadowSetting;
        if (!setting.isSupportShadow || context.cameraRenderIndex > 0 || context.mainLightIndex < 0)
            return false;
        if (context.visibleLights[context.mainLightIndex].Light is not { } light || light.Shadows == LightShadows.None)
            return false;
        light.RenderingLayerMask = (uint)setting.renderingLayerMask;
        if (!context.cullingResults.HasShadowCasters(context.mainLightIndex))
            return false;
        var cascades = setting.GetCascadesCount();
        var width = setting.GetShadowMapRTSize();
        var height = cascades == 2 ? width / 2 : width;
        if (width != shadowmapWidth || height != shadowmapHeight)
            ReleaseShadowmap();
        (shadowmapWidth, shadowmapHeight) = (width, height);
        return ExtractDirectionalLightMatrix(context, light, ShadowUtils.GetMaxTileResolutionInAtlas(width, width, cascades));
    }

    private bool ExtractDirectionalLightMatrix(PipelineContext context, Light light, int shadowResolution)
    {
        var setting = context.shadowSetting;
        var cascades = setting.GetCascadesCount();
        var splits = new Vector3(setting.csSplit1, setting.csSplit2, setting.csSplit3) * 0.01f;
        for (var i = 0; i < cascades; i++)
        {
            if (context.context.FitCascade(context.cullingResults, context.camera, context.mainLightIndex, i, cascades, splits, shadowResolution, light.ShadowNearPlane) is not { } view)
                return false;
            csmData.cascadeSplitDistances[i] = view.Sphere;
            var slice = csmData.slicesDatas[i];
            slice.viewMatrix = view.View;
            slice.projectionMatrix = view.Projection;
            slice.offsetX = i % 2 * shadowResolution;
            slice.offsetY = i / 2 * shadowResolution;
            slice.resolution = shadowResolution;
            slice.shadowTransform = ShadowUtils.GetShadowTransform(view.Projection, view.View);
            if (cascades != 1)
                ShadowUtils.ApplySliceTransform(slice, shadowmapWidth, shadowmapHeight);
        }
        return true;
    }

    private void DrawShadowmap(PipelineContext context)
    {
        // Only the world's shadows are resolved on the screen. Models in the UI look theirs up.
        isUseScreenShadow = context.shadowSetting.useScreenShadow && !context.isUISceneCamera;
        isUseScreenSoftShadow = context.shadowSetting.useScreenSoftShadow;
        isSoftShadows = context.shadowSetting.isSupportSoftShadow && context.visibleLights[context.mainLightIndex].Light!.Shadows == LightShadows.Soft;
        if (shadowmap == null)
            shadowmap = ShadowUtils.GetTemporaryShadowTexture(shadowmapWidth, shadowmapHeight, k_ShadowmapBufferBits);

        // Reflections and maps show the same shadow map, some of them before it is drawn anew.
        DrawCascades(context, isForOneView: Time.FrameCount - context.lastOtherViewFrame > 1);
        SetupReceivers(context);
    }

    private void ReleaseShadowmap() => RenderTexture.ReleaseTemporary(ref shadowmap);
}
