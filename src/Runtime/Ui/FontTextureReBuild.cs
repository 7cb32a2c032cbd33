namespace Brennik;

/// <summary>Will rebuild texts in batches when glyphs have moved; the root already tells it of frames and the end.</summary>
public sealed class FontTextureReBuild : Singleton<FontTextureReBuild>
{
    public void Update()
    {
    }

    public void OnGameStop()
    {
    }
}
