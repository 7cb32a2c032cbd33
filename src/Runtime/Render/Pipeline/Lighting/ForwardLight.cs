/*
 * Feeds the lights of the current camera to the shaders. At the start of a frame Execute resets
 * the light globals and keywords; in each camera's CamerRender phase it picks the main light, has
 * the render context set up the others, and stores their count. UpdateMaterialBlock later writes
 * that count into the blocks of separately issued draws.
 */
using System.Numerics;

namespace SrpEngine;

/// <summary>The step that selects the main light and sets the shader globals for it and up to 32 additional lights.</summary>
public sealed class ForwardLight : IExecute
{
    private static readonly int MainLightDirection = Shader.Id("_MainLightDirection");
    private static readonly int MainLightColor = Shader.Id("_MainLightColor");
    private static readonly int MainLightInstensity = Shader.Id("_MainLightInstensity");
    private static readonly int AdditionalLightsCount = Shader.Id("_AdditionalLightsCount");

    /// <summary>For draws outside the culling results, which have no light list for each object.</summary>
    private static readonly Vector4[] perObjectLightIndices = [new(0f, 1f, 2f, 3f), new(4f, 5f, 6f, 7f)];

    /// <summary>
    /// Static because UpdateMaterialBlock gets no context; it holds the count of the camera set up
    /// last, so blocks have to be filled after that camera's SetupLights.
    /// </summary>
    private static int additionalLightCount;

    /// <summary>Makes draws with this block use the main light and the current camera's first eight additional lights.</summary>
    public static void UpdateMaterialBlock(PropertyBlock block)
    {
        block.SetVectorArray(PerObjectProperties.LightIndices, perObjectLightIndices);
        block.SetVector(PerObjectProperties.LightData, new Vector4(0f, additionalLightCount, 1f, 0f));
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.MonitorRenderBegin)
            ClearLights(pipelineContext);
        else if (processStep == ProcessStep.CamerRender)
            SetupLights(pipelineContext);
    }

    private static void ClearLights(PipelineContext context)
    {
        var commands = CommandBuffer.Get("ClearLightState");
        commands.SetGlobalVector(AdditionalLightsCount, Vector4.Zero);
        commands.DisableKeyword(ShaderKeywordStrings.AdditionalLightsPixel);
        commands.DisableKeyword(ShaderKeywordStrings.MixedLightingSubtractive);
        commands.SetGlobalVector(MainLightDirection, Vector4.Zero);
        commands.SetGlobalVector(MainLightColor, Vector4.Zero);
        commands.SetGlobalFloat(MainLightInstensity, 0f);
        context.Run(commands);
    }

    private static void SetupLights(PipelineContext context)
    {
        // Needs the camera's culling results, which CameraRender assigns before it runs this
        // phase. The index comes first because SetLights takes it.
        context.mainLightIndex = RenderPipelineUtil.GetMainLightIndex(context);
        context.additionalLightCount = additionalLightCount = context.context.SetLights(context.cullingResults, context.mainLightIndex);
        // An index of −1 means no main light; it must not reach the span, and the intensity
        // becomes 0 below.
        var mainLight = context.mainLightIndex < 0 ? null : context.visibleLights[context.mainLightIndex].Light;
        var commands = CommandBuffer.Get("Setup Light Constants");
        commands.SetGlobalFloat(MainLightInstensity, mainLight != null ? mainLight.Intensity : 0f);
        // Written in both cases, so that a camera without additional lights does not keep the
        // keyword of the one before.
        commands.SetKeyword(ShaderKeywordStrings.AdditionalLightsPixel, additionalLightCount > 0);
        context.Run(commands);
    }
}
