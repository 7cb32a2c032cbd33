using System.Numerics;

namespace SrpEngine;

/// <summary>The step that selects the main light and sets the shader globals for it and up to 32 additional lights.</summary>
public sealed partial class ForwardLight : IExecute
{
    private const int maxAdditionalLightCount = 32;

    private static readonly int MainLightDirection = Shader.Id("_MainLightDirection");
    private static readonly int MainLightColor = Shader.Id("_MainLightColor");
    private static readonly int MainLightInstensity = Shader.Id("_MainLightInstensity");
    private static readonly int AdditionalLightsColor = Shader.Id("_AdditionalLightsColor");
    private static readonly int AdditionalLightsPosition = Shader.Id("_AdditionalLightsPosition");
    private static readonly int AdditionalLightsAttenuation = Shader.Id("_AdditionalLightsAttenuation");
    private static readonly int AdditionalLightsCone = Shader.Id("_AdditionalLightsCone");
    private static readonly int AdditionalLightsCount = Shader.Id("_AdditionalLightsCount");

    private readonly Vector4[] additionalLightPositions = new Vector4[maxAdditionalLightCount];
    private readonly Vector4[] additionalLightColors = new Vector4[maxAdditionalLightCount];
    private readonly Vector4[] additionalLightAttenuations = new Vector4[maxAdditionalLightCount];
    private readonly Vector4[] additionalLightCones = new Vector4[maxAdditionalLightCount];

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
        SetMainLightGlobals(commands, null);
        context.Run(commands);
    }

    private void SetupLights(PipelineContext context)
    {
        context.mainLightIndex = RenderPipelineUtil.GetMainLightIndex(context);
        var commands = CommandBuffer.Get("Setup Light Constants");
        SetMainLightGlobals(commands, context.mainLightIndex < 0 ? null : context.visibleLights[context.mainLightIndex]);
        SetAdditionalLightGlobals(commands, context);
        context.Run(commands);
    }

    /// <summary>Without a main light its globals are zeroed, so nothing is left over from the previous camera.</summary>
    private static void SetMainLightGlobals(CommandBuffer commands, VisibleLight? mainLight)
    {
        var light = mainLight?.Light;
        commands.SetGlobalVector(MainLightDirection, mainLight?.Source ?? Vector4.Zero);
        commands.SetGlobalVector(MainLightColor, mainLight?.FinalColor.ToVector() ?? Vector4.Zero);
        commands.SetGlobalFloat(MainLightInstensity, light != null ? light.Intensity : 0f);
        RenderPipelineUtil.SetKeyword(commands, ShaderKeywordStrings.MixedLightingSubtractive,
            light != null && light.IsBakedSubtractive && light.Shadows != LightShadows.None);
    }

    /// <summary>Also fills the light index map, from which the main light is excluded.</summary>
    private void SetAdditionalLightGlobals(CommandBuffer commands, PipelineContext context)
    {
        var count = 0;
        var lights = context.visibleLights;
        var indexMap = context.cullingResults.LightIndexMap;
        for (var i = 0; i < lights.Length; i++)
        {
            indexMap[i] = -1;
            if (i == context.mainLightIndex || count == maxAdditionalLightCount)
                continue;
            var light = lights[i];
            indexMap[i] = count;
            additionalLightColors[count] = light.FinalColor.ToVector();
            additionalLightPositions[count] = light.Source;
            additionalLightCones[count] = light.Cone;
            additionalLightAttenuations[count] = new Vector4(light.Range, 0f, 0f, 0f);
            count++;
        }
        context.additionalLightCount = additionalLightCount = count;
        RenderPipelineUtil.SetKeyword(commands, ShaderKeywordStrings.AdditionalLightsPixel, count > 0);
        commands.SetGlobalVector(AdditionalLightsCount, new Vector4(count, 0f, 0f, 0f));
        if (count == 0)
            return;
        commands.SetGlobalVectorArray(AdditionalLightsColor, additionalLightColors);
        commands.SetGlobalVectorArray(AdditionalLightsPosition, additionalLightPositions);
        commands.SetGlobalVectorArray(AdditionalLightsAttenuation, additionalLightAttenuations);
        commands.SetGlobalVectorArray(AdditionalLightsCone, additionalLightCones);
    }
}
