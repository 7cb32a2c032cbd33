namespace SrpEngine.Terrain;

/// <summary>Says which splat is painted where, and owns the renderer that draws the ground at the layer's object.</summary>
[Saved]
public sealed class TerrainLayer : TerrainLayerBase
{
    /// <summary>Each texel's four bytes are the indices of the splats in its four slots. Without it they are 0 to 3.</summary>
    public Texture2D? splatIdTexture;

    /// <summary>Red, green and blue are the weights of slots 1 to 3; slot 0 takes the rest.</summary>
    public Texture2D? splatControlTexture;

    /// <summary>Red is the strength of caustics; alpha below a half cuts a hole.</summary>
    public Texture2D? maskTexture;

    /// <summary>How softly splats blend: 0 is a sharp edge along their heights.</summary>
    public float terrainTransition = 0.5f;
    public TerrainDrawDrivenType drawDrivenType;

    // For painting tools: copies to render into, whose regions are written back.
    private RenderTexture? splatControlRT;
    private RenderTexture? splatIDRT;
    private RenderTexture? maskRT;

    public TerrainLayerRenderer? terrainRenderer { get; private set; }

    public void SetDirty() => terrainRenderer?.SetDirty();

    public void TryCreateTerrainRenderer(SRPTerrainData terrainData)
    {
        if (terrainRenderer is not null)
            return;
        terrainRenderer = drawDrivenType switch
        {
            TerrainDrawDrivenType.GPUDriven when CanUseGpu() => new TerrainLayerRendererGPU(this, terrainData),
            TerrainDrawDrivenType.GPUDriven or TerrainDrawDrivenType.CPUDriven => new TerrainLayerRendererCPUInstance(this, terrainData),
            _ => null,
        };
        if (terrainRenderer is null)
            return;
        Terrains.Instance.AddDrawPass(terrainRenderer);
        // At once, so that actors can be placed before the first frame.
        terrainRenderer.TryUpdateTerrainCollider();
    }

    public void DeleteTerrainRenderer()
    {
        if (terrainRenderer is null)
            return;
        Terrains.Instance.RemoveDrawPass(terrainRenderer);
        terrainRenderer.Dispose();
        terrainRenderer = null;
    }

    public RenderTexture? GetSplatControlRT() => GetCopy(splatControlTexture, ref splatControlRT);

    public RenderTexture? GetSplatIDRT() => GetCopy(splatIdTexture, ref splatIDRT);

    public RenderTexture? GetMaskRT() => GetCopy(maskTexture, ref maskRT);

    public void DirtySplatControl(Rect region) => WriteBack(splatControlRT, splatControlTexture, region);

    public void DirtySplatID(Rect region) => WriteBack(splatIDRT, splatIdTexture, region);

    public void DirtyMaskTexture(Rect region) => WriteBack(maskRT, maskTexture, region);

    public void ReleaseSplatControlRT() => RenderTexture.ReleaseTemporary(ref splatControlRT);

    public void ReleaseSplatIDRT() => RenderTexture.ReleaseTemporary(ref splatIDRT);

    public void ReleaseMaskRT() => RenderTexture.ReleaseTemporary(ref maskRT);

    private static bool CanUseGpu() =>
        SRPEngine.GetPipelineAsset() is { terrainSetting.patch.useGPUDriven: true } && SystemInfos.IsSupportComputeShader();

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
