/*
 * Reads and writes the rendering layers that tie a renderer to quality levels. HideRenderer stores
 * a single limit bit, and IsLimitedAt tests it against a set of bits that grows as the level
 * falls, so one bit hides the renderer at its level and at the lower ones.
 * RendererIsShowInQualityLevel also weighs the Default layers, and the two list methods filter an
 * effect's children by it.
 */
namespace SrpEngine.Modules;

/// <summary>The rules that tie rendering layers to quality levels.</summary>
public static class SRPQualityUtility
{
    private const RenderingLayerMask Limits =
        RenderingLayerMask.DefaultLimitInPQ | RenderingLayerMask.DefaultLimitInGQ | RenderingLayerMask.DefaultLimitInNQ;

    /// <summary>
    /// Default and DefaultMidLod win over the limit bits. A renderer with none of these layers
    /// counts as hidden at any level.
    /// </summary>
    public static bool RendererIsShowInQualityLevel(Renderer renderer, SRPQualityLevel level)
    {
        var layers = (RenderingLayerMask)renderer.RenderingLayerMask;
        if ((layers & (RenderingLayerMask.Default | RenderingLayerMask.DefaultMidLod)) != 0)
            return true;
        return (layers & Limits) != 0 && !IsLimitedAt(renderer, level);
    }

    /// <summary>Makes a renderer disappear from this level downwards.</summary>
    public static void HideRenderer(Renderer renderer, SRPQualityLevel level)
    {
        var limit = level switch
        {
            SRPQualityLevel.Good => RenderingLayerMask.DefaultLimitInPQ,
            SRPQualityLevel.Normal => RenderingLayerMask.DefaultLimitInGQ,
            SRPQualityLevel.Low => RenderingLayerMask.DefaultLimitInNQ,
            _ => RenderingLayerMask.None,
        };
        // Default has to go too, or RendererIsShowInQualityLevel would return true before it looks
        // at the limit. Unrelated layers stay as they are.
        renderer.RenderingLayerMask = (renderer.RenderingLayerMask & ~(uint)(RenderingLayerMask.Default | Limits)) | (uint)limit;
    }

    public static void GetShowRenderersInQualityLevel(SRPEffect effect, SRPQualityLevel level, List<Renderer> list, bool includeInactive) =>
        list.AddRange(effect.GetComponentsInChildren<Renderer>(includeInactive).Where(renderer => RendererIsShowInQualityLevel(renderer, level)));

    public static void GetHideRenderersInQualityLevel(SRPEffect effect, SRPQualityLevel level, List<Renderer> list, bool includeInactive) =>
        list.AddRange(effect.GetComponentsInChildren<Renderer>(includeInactive).Where(renderer => !RendererIsShowInQualityLevel(renderer, level)));

    /// <summary>Whether the renderer has a layer that reserves it for better levels than this one.</summary>
    internal static bool IsLimitedAt(Renderer renderer, SRPQualityLevel level)
    {
        // With DefaultLimitInGQ set, Perfect and Good find no match, while Normal and Low do.
        var excluded = level switch
        {
            SRPQualityLevel.Perfect => RenderingLayerMask.None,
            SRPQualityLevel.Good => RenderingLayerMask.DefaultLimitInPQ,
            SRPQualityLevel.Normal => RenderingLayerMask.DefaultLimitInPQ | RenderingLayerMask.DefaultLimitInGQ,
            _ => Limits,
        };
        return (renderer.RenderingLayerMask & (uint)excluded) != 0;
    }

    internal static SRPQualityLevel EffectLevel(PipelineQualitySetting quality) => quality.useHighQualityLevel ? SRPQualityLevel.Perfect : quality.qualityLevel;
}
