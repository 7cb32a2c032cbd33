using System.Numerics;

namespace SrpEngine;

/// <summary>The step that selects the main light and sets the shader globals for it and up to 32 additional lights.</summary>
public sealed partial class ForwardLight : IExecute
{
    private static readonly int MainLightDirection = Shader.Id("_MainLightDirection");
    private static readonly int MainLightColor = Shader.Id("_MainLightColor");
    private static readonly int MainLightInstensity = Shader.Id("_MainLightInstensity");
    private static readonly int AdditionalLightsCount = Shader.Id("_AdditionalLightsCount");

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
        context.mainLightIndex = RenderPipelineUtil.GetMainLightIndex(context);
        context.additionalLightCount = additionalLightCount = context.context.SetLights(context.cullingResults, context.mainLightIndex);
        var mainLight = context.mainLightIndex < 0 ? null : context.visibleLights[context.mainLightIndex].Light;
        var commands = CommandBuffer.Get("Setup Light Constants");
        commands.SetGlobalFloat(MainLightInstensity, mainLight != null ? mainLight.Intensity : 0f);
        commands.SetKeyword(ShaderKeywordStrings.AdditionalLightsPixel, additionalLightCount > 0);
        context.Run(commands);
    }
}
