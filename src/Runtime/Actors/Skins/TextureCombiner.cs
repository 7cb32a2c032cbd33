namespace Brennik;

/// <summary>Packs textures into atlases, which are shared by all who ask for the same texture names and live as long as they are used.</summary>
public sealed class TextureCombiner : Singleton<TextureCombiner>
{
    private const int MaxAtlasSize = 4096;

    private readonly Dictionary<List<string>, AtlasCache> cache = new(ListComparer<string>.Default);

    /// <param name="rects">The texture coordinates of each texture in the atlas, in the order of this call.</param>
    public void Combine(Texture2D[] textures, out Texture2D atlas, out Rect[] rects)
    {
        int[] byName = [.. Enumerable.Range(0, textures.Length).OrderBy(index => textures[index].Name, StringComparer.Ordinal)];
        List<string> key = [.. byName.Select(index => textures[index].Name)];
        if (cache.TryGetValue(key, out var cached) && cached.Atlas.TryGetTarget(out var alive) && alive != null)
        {
            atlas = alive;
            rects = new Rect[textures.Length];
            for (var i = 0; i < byName.Length; i++)
                rects[byName[i]] = cached.AtlasRects[i];
            return;
        }

        atlas = TexturePacker.Pack(textures, MaxAtlasSize, out var regions);
        atlas.Name = "Combined Atlas";
        atlas.HideFlags = HideFlags.DontSaveInEditor | HideFlags.DontSave;
        cache[key] = new AtlasCache(new WeakReference<Texture2D>(atlas), [.. byName.Select(index => regions[index])]);
        rects = regions;
    }

    /// <summary>An atlas with its regions in the order of the sorted names.</summary>
    private readonly record struct AtlasCache(WeakReference<Texture2D> Atlas, Rect[] AtlasRects);
}
