namespace Brennik;

/// <summary>
/// Variants of materials with another queue or with keywords on, made once for all renderers that ask for the same. Nobody keeps
/// a variant alive but those who use it.
/// </summary>
public sealed class RendererMaterialCache : Singleton<RendererMaterialCache>
{
    private const HideFlags NeverSavedOrUnloaded = HideFlags.DontSaveInEditor | HideFlags.DontSave | HideFlags.DontUnload;

    private readonly Dictionary<CacheKey, WeakReference<Material>> cache = [];

    private readonly record struct CacheKey(int MaterialID, int RenderQueue, ShaderKeywords Keywords);

    /// <param name="origin">The material that the variant is copied from.</param>
    /// <param name="renderQueue">−1 keeps the material's own queue.</param>
    /// <param name="keywords">Switched on in addition to the material's.</param>
    public Material GetMaterial(Material origin, int renderQueue, ShaderKeywords keywords)
    {
        var key = new CacheKey(origin.InstanceId, renderQueue, keywords);
        if (cache.TryGetValue(key, out var known) && known.TryGetTarget(out var material) && material != null)
            return material;
        material = CreateMaterial(origin, renderQueue, keywords);
        if (known is null)
            cache[key] = new WeakReference<Material>(material);
        else
            known.SetTarget(material);
        return material;
    }

    public static Material CreateMaterial(Material origin, int renderQueue, ShaderKeywords keywords)
    {
        var material = new Material(origin) { HideFlags = NeverSavedOrUnloaded };
        if (renderQueue != -1)
            material.RenderQueue = renderQueue;
        foreach (var keyword in keywords)
        {
            if (ShaderKeywords.GetKeywordName(keyword) is { } name)
                material.EnableKeyword(name);
        }
        return material;
    }
}
