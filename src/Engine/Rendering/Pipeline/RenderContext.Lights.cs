using System.Numerics;

namespace Engine;

// The lights that shaders see.
public sealed partial class RenderContext
{
    /// <summary>The length of the shaders' arrays of additional lights.</summary>
    public const int MaxAdditionalLights = 32;

    private static readonly int MainDirectionId = Shader.Id("_MainLightDirection");
    private static readonly int MainColorId = Shader.Id("_MainLightColor");
    private static readonly int CountId = Shader.Id("_AdditionalLightsCount");
    private static readonly int ColorsId = Shader.Id("_AdditionalLightsColor");
    private static readonly int PositionsId = Shader.Id("_AdditionalLightsPosition");
    private static readonly int AttenuationsId = Shader.Id("_AdditionalLightsAttenuation");
    private static readonly int SourcesId = Shader.Id("_AdditionalLightsSource");
    private static readonly int ConesId = Shader.Id("_AdditionalLightsCone");
    private static readonly int SubtractiveKeyword = KeywordSet.Id("_MIXED_LIGHTING_SUBTRACTIVE");
    private static readonly int BakedMainLightKeyword = KeywordSet.Id("MAIN_LIGHT_BAKED");
    private static readonly int OnlyPointLightsKeyword = KeywordSet.Id("ONLY_POINT_LIGHTS");

    // The culling results whose lights are in the shaders' arrays. All other results take their light indices from these.
    private CullingResults? lightSource;
    private int mainLightIndex;

    /// <summary>Sets the shader globals of the visible lights, for all draws of the camera, also those of further culling passes.</summary>
    /// <param name="results">The camera's culling results.</param>
    /// <param name="mainIndex">The main light's index among the visible lights, or −1.</param>
    /// <returns>The number of additional lights.</returns>
    public int SetLights(CullingResults results, int mainIndex)
    {
        (lightSource, mainLightIndex) = (results, mainIndex);
        SetMainLight(mainIndex >= 0 ? results.VisibleLights[mainIndex] : null);
        return SetAdditionalLights(results, mainIndex);
    }

    private static void SetMainLight(VisibleLight? visible)
    {
        Shader.SetGlobalVector(MainDirectionId, visible?.Source ?? Vector4.Zero);
        Shader.SetGlobalVector(MainColorId, visible?.FinalColor.ToVector() ?? Vector4.Zero);
        var light = visible?.Light;
        var isSubtractive = light != null && light.BakeMode == LightBakeMode.Subtractive && light.Shadows != LightShadows.None;
        ShaderValues.GlobalKeywords.Set(SubtractiveKeyword, isSubtractive);
        ShaderValues.GlobalKeywords.Set(BakedMainLightKeyword, light != null && light.IsBaked);
    }

    private static int SetAdditionalLights(CullingResults results, int mainIndex)
    {
        Span<Vector4> colors = stackalloc Vector4[MaxAdditionalLights];
        Span<Vector4> positions = stackalloc Vector4[MaxAdditionalLights];
        Span<Vector4> attenuations = stackalloc Vector4[MaxAdditionalLights];
        Span<Vector4> sources = stackalloc Vector4[MaxAdditionalLights];
        Span<Vector4> cones = stackalloc Vector4[MaxAdditionalLights];
        var count = 0;
        var areAllPointLights = true;
        var indexMap = results.LightIndexMap;
        for (var i = 0; i < indexMap.Length; i++)
        {
            indexMap[i] = -1;
            if (i == mainIndex || count == MaxAdditionalLights)
                continue;
            var light = results.VisibleLights[i];
            indexMap[i] = count;
            colors[count] = light.FinalColor.ToVector();
            positions[count] = light.Source;
            // However far it reaches, W isn't quite 0, which stands for a direction.
            sources[count] = light.Source with { W = light.Type == LightType.Directional ? 0f : 1f / Math.Clamp(light.Range * light.Range, 0.0001f, 1e30f) };
            cones[count] = light.Cone;
            attenuations[count] = new Vector4(light.Range, 0f, 0f, 0f);
            areAllPointLights &= light.Type == LightType.Point;
            count++;
        }
        Shader.SetGlobalVector(CountId, new Vector4(count, 0f, 0f, 0f));
        if (count == 0)
            return 0;
        ShaderValues.GlobalKeywords.Set(OnlyPointLightsKeyword, areAllPointLights);
        Shader.SetGlobalVectorArray(ColorsId, colors);
        Shader.SetGlobalVectorArray(PositionsId, positions);
        Shader.SetGlobalVectorArray(AttenuationsId, attenuations);
        Shader.SetGlobalVectorArray(SourcesId, sources);
        Shader.SetGlobalVectorArray(ConesId, cones);
        return count;
    }
}
