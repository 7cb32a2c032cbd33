namespace SrpEngine.Terrain;

/// <summary>Says which splat is painted where, and owns the renderer that draws the ground at the layer's object.</summary>
[Saved]
public sealed partial class TerrainLayer : TerrainLayerBase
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

    private static bool CanUseGpu() =>
        SRPEngine.GetPipelineAsset() is { terrainSetting.patch.useGPUDriven: true } && SystemInfos.IsSupportComputeShader();
}
