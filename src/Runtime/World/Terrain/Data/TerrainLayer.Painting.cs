namespace SrpEngine.Terrain;

// For painting tools: each texture has a copy to render into, whose regions are written back.
public sealed partial class TerrainLayer
{
    private RenderTexture? splatControlRT;
    private RenderTexture? splatIDRT;
    private RenderTexture? maskRT;

    public RenderTexture? GetSplatControlRT() => GetCopy(splatControlTexture, ref splatControlRT);

    public RenderTexture? GetSplatIDRT() => GetCopy(splatIdTexture, ref splatIDRT);

    public RenderTexture? GetMaskRT() => GetCopy(maskTexture, ref maskRT);

    public void DirtySplatControl(Rect region) => WriteBack(splatControlRT, splatControlTexture, region);

    public void DirtySplatID(Rect region) => WriteBack(splatIDRT, splatIdTexture, region);

    public void DirtyMaskTexture(Rect region) => WriteBack(maskRT, maskTexture, region);

    public void ReleaseSplatControlRT() => TerrainUtility.Release(ref splatControlRT);

    public void ReleaseSplatIDRT() => TerrainUtility.Release(ref splatIDRT);

    public void ReleaseMaskRT() => TerrainUtility.Release(ref maskRT);

    private static RenderTexture? GetCopy(Texture2D? texture, ref RenderTexture? copy)
    {
        if (copy == null && texture != null)
        {
            copy = RenderTexture.GetTemporary(new RenderTextureDescriptor(texture.Width, texture.Height, RenderTextureFormat.ARGB32, 0) { Linear = texture.IsLinear });
            Graphics.Blit(texture, copy);
        }
        return copy;
    }

    private static void WriteBack(RenderTexture? copy, Texture2D? texture, Rect region)
    {
        if (copy == null || texture == null)
            return;
        var (x, y) = ((int)region.X, (int)region.Y);
        new TextureCopy(copy, 0, 0, texture, 0, 0) { SourceRegion = (x, y, (int)region.Width, (int)region.Height), DestinationOrigin = (x, y) }.Run();
        if (texture.IsReadable)
            texture.SetPixels(copy.ReadPixels());
    }
}
