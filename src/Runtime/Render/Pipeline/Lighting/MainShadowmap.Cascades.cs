using System.Numerics;

namespace SrpEngine;

// Renders the cascades and sets the globals that shadow receivers need.
public sealed partial class MainShadowmap
{
    /// <summary>Texels that stay lit around each tile, so that soft edges don't reach into the next one.</summary>
    private const int TileBorder = 4;

    private static readonly int shadowmapTextureId = Shader.Id("_MainLightShadowmapTexture");
    private static readonly int worldToShadowId = Shader.Id("_MainLightWorldToShadow");
    private static readonly int shadowParamsId = Shader.Id("_MainLightShadowParams");
    private static readonly int shadowDitherId = Shader.Id("_ShadowDither");
    private static readonly int shadowmapSizeId = Shader.Id("_MainLightShadowmapSize");
    private static readonly int splitSphereRadiiId = Shader.Id("_CascadeShadowSplitSphereRadii");
    private static readonly int[] splitSphereIds =
    [
        Shader.Id("_CascadeShadowSplitSpheres0"), Shader.Id("_CascadeShadowSplitSpheres1"),
        Shader.Id("_CascadeShadowSplitSpheres2"), Shader.Id("_CascadeShadowSplitSpheres3"),
    ];

    private static readonly (int Id, Vector2 Texels)[] shadowOffsets =
    [
        (Shader.Id("_MainLightShadowOffset0"), new(-0.5f, -0.5f)), (Shader.Id("_MainLightShadowOffset1"), new(0.5f, -0.5f)),
        (Shader.Id("_MainLightShadowOffset2"), new(-0.5f, 0.5f)), (Shader.Id("_MainLightShadowOffset3"), new(0.5f, 0.5f)),
    ];

    private void DrawCascades(PipelineContext context, bool isForOneView)
    {
        this.isForOneView = isForOneView;
        var action = new RenderBufferAction(RenderBufferType.Color, RenderBufferActionType.Load_Store, ClearFlag.All, Color.Clear);
        RenderTarget.Instance.PushColorRt(context, shadowmap!, action);
        // The cheaper passes and the lower shader qualities don't filter.
        var isFiltered = isSoftShadows && !context.optimize.forceUseShaderMid && context.quality.shaderQuality > ShaderQuality.Mid;
        Shader.SetGlobalFloat(shadowDitherId, isFiltered ? 1f : 0f);
        var light = context.visibleLights[context.mainLightIndex];
        for (var i = 0; i < context.shadowSetting.GetCascadesCount(); i++)
        {
            var slice = csmData.slicesDatas[i];
            var commands = CommandBuffer.Get("Render Main Shadowmap");
            ShadowUtils.SetupShadowCasterConstantBuffer(commands, light, GetShadowBias(context, slice));
            commands.SetViewport(new Rect(slice.offsetX, slice.offsetY, slice.resolution, slice.resolution));
            var inner = slice.resolution - 2 * TileBorder;
            commands.EnableScissor(new Rect(slice.offsetX + TileBorder, slice.offsetY + TileBorder, inner, inner));
            commands.SetViewAndProjection(slice.viewMatrix, slice.projectionMatrix);
            context.context.Execute(commands);
            commands.Clear();
            var view = new ShadowView(slice.viewMatrix, slice.projectionMatrix, csmData.cascadeSplitDistances[i]);
            context.context.DrawShadows(context.cullingResults, view, context.mainLightIndex, isForOneView: isForOneView);
            commands.DisableScissor();
            context.Run(commands);
        }
        RenderTarget.Instance.Pop(context);
        var restoring = CommandBuffer.Get();
        restoring.SetViewAndProjection(context.camera.WorldToCamera, context.camera.Projection);
        context.Run(restoring);
    }

    private void SetupReceivers(PipelineContext context)
    {
        var receivers = CommandBuffer.Get("Render Receive");
        receivers.SetKeyword(ShaderKeywordStrings.MainLightShadows, !isUseScreenShadow);
        receivers.DisableKeyword(ShaderKeywordStrings.MainLightShadowScreen);
        receivers.SetKeyword(ShaderKeywordStrings.MainLightShadowCascades, context.shadowSetting.GetCascadesCount() > 1);
        SetupMainLightShadowReceiverConstants(context, receivers, context.visibleLights[context.mainLightIndex].Light!);
        context.Run(receivers);
    }

    /// <summary>Depth and normal bias in metres, as multiples of a texel.</summary>
    private static Vector4 GetShadowBias(PipelineContext context, ShadowSliceData slice)
    {
        var texel = 2f / slice.projectionMatrix[0, 0] / slice.resolution;
        return new Vector4(-context.shadowSetting.shadowDepthBias * texel, -context.shadowSetting.shadowNormalBias * texel, 0f, 0f);
    }

    private void SetupMainLightShadowReceiverConstants(PipelineContext context, CommandBuffer commands, Light light)
    {
        var cascades = context.shadowSetting.GetCascadesCount();
        var matrices = csmData.mainLightShadowMatrices;
        // Everything is lit where a matrix is all zero.
        for (var i = 0; i < matrices.Length; i++)
            matrices[i] = i < cascades ? csmData.slicesDatas[i].shadowTransform : default;
        commands.SetGlobalTexture(shadowmapTextureId, (TargetId)shadowmap);
        commands.SetGlobalMatrixArray(worldToShadowId, matrices);
        commands.SetGlobalVector(shadowParamsId, new Vector4(light.ShadowStrength, 0f, 0f, 0f));
        if (cascades > 1)
        {
            var spheres = csmData.cascadeSplitDistances;
            for (var i = 0; i < spheres.Length; i++)
                commands.SetGlobalVector(splitSphereIds[i], spheres[i]);
            commands.SetGlobalVector(splitSphereRadiiId, new Vector4(spheres[0].W * spheres[0].W, spheres[1].W * spheres[1].W, spheres[2].W * spheres[2].W, spheres[3].W * spheres[3].W));
        }
        if (isSoftShadows)
            SetupSoftShadowConstants(commands);
        commands.SetKeyword(ShaderKeywordStrings.SoftShadows, isSoftShadows);
    }

    private void SetupSoftShadowConstants(CommandBuffer commands)
    {
        var texel = new Vector2(1f / shadowmapWidth, 1f / shadowmapHeight);
        commands.SetGlobalVector(shadowmapSizeId, new Vector4(texel, shadowmapWidth, shadowmapHeight));
        // The built-in filter doesn't need these; a game's own shader may filter with four taps.
        foreach (var (id, texels) in shadowOffsets)
            commands.SetGlobalVector(id, new Vector4(texel * texels, 0f, 0f));
    }
}
