namespace SrpEngine;

/// <summary>The cheap materials of a scene's proxy renderers, one for each source material and purpose.</summary>
internal sealed class ProxyMaterials(ModulesSetting.SceneSetting setting)
{
    private const string AlphaTest = "ENABLE_ALPHA_TEST", GrassWave = "ENABLE_VERT_ANIM_GRASS_WAVE";
    private const int OpaqueQueue = 2000, AlphaTestQueue = 2450;

    private readonly Dictionary<Material, Material> shadowCasterMaterialDic = [];
    private readonly Dictionary<Material, Material> reflectionMaterialDic = [];
    private Material? baseOpaqueShadowMaterial;

    /// <summary>Materials that neither cut holes nor sway all share one shadow material.</summary>
    public Material TryCreateShadowMaterial(Material source)
    {
        var isAlphaTested = source.IsKeywordEnabled(AlphaTest);
        if (!isAlphaTested && !source.IsKeywordEnabled(GrassWave))
            return baseOpaqueShadowMaterial = baseOpaqueShadowMaterial.OrNull() ?? new Material(setting.shadowCasterShader) { RenderQueue = OpaqueQueue };
        if (!shadowCasterMaterialDic.TryGetValue(source, out var material))
        {
            var queue = (isAlphaTested ? AlphaTestQueue : OpaqueQueue) + source.EnabledKeywords.Length;
            shadowCasterMaterialDic[source] = material = Copy(source, setting.shadowCasterShader, queue, AlphaTest, GrassWave);
        }
        return material;
    }

    public Material TryCreateReflectionMaterial(Material source)
    {
        if (!reflectionMaterialDic.TryGetValue(source, out var material))
            reflectionMaterialDic[source] = material = Copy(source, setting.reflectionShader, source.RenderQueue, AlphaTest);
        return material;
    }

    public void Destroy()
    {
        foreach (var material in shadowCasterMaterialDic.Values.Concat(reflectionMaterialDic.Values).Append(baseOpaqueShadowMaterial))
            EngineObject.DestroyNow(material);
        shadowCasterMaterialDic.Clear();
        reflectionMaterialDic.Clear();
    }

    private static Material Copy(Material source, Shader? shader, int queue, params string[] keptKeywords) => new(source)
    {
        Shader = shader!,
        RenderQueue = queue,
        EnabledKeywords = [.. keptKeywords.Where(source.IsKeywordEnabled)],
    };
}
