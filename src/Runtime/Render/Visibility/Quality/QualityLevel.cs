namespace Brennik;

/// <summary>One level of a <see cref="QualityConfig"/>: a pipeline asset and the engine's <see cref="QualitySettings"/>.</summary>
[ScriptOpen]
[Saved]
public sealed class QualityLevel
{
    [Saved] internal string? name = null;

    /// <summary>Null leaves drawing to the engine's built-in camera path.</summary>
    public SrpEngine.QelRenderPipelineAsset? renderPipeline;
    public AnisotropicFiltering anisotropicFiltering = AnisotropicFiltering.PerTexture;
    public int antiAliasing;
    public bool billboardsFaceCameraPosition = true;
    public SkinWeights blendWeights = SkinWeights.FourBones;
    public int vSyncCount = 1;
    public float lodBias = 2f;
    public int maximumLODLevel;
    public int particleRaycastBudget = 4096;
    public int maxQueuedFrames = 2;
    public int asyncUploadTimeSlice = 2;
    public int asyncUploadBufferSize = 4;

    public string? Name => name;

    /// <summary>Installs this level's settings.</summary>
    public void Active()
    {
        QualitySettings.RenderPipeline = renderPipeline;
        QualitySettings.AnisotropicFiltering = anisotropicFiltering;
        QualitySettings.AntiAliasing = antiAliasing;
        QualitySettings.BillboardsFaceCameraPosition = billboardsFaceCameraPosition;
        QualitySettings.SkinWeights = blendWeights;
        QualitySettings.VSyncCount = vSyncCount;
        QualitySettings.LodBias = lodBias;
        QualitySettings.MaximumLodLevel = maximumLODLevel;
        QualitySettings.ParticleRaycastBudget = particleRaycastBudget;
        QualitySettings.MaxQueuedFrames = maxQueuedFrames;
        QualitySettings.AsyncUploadBufferSize = asyncUploadBufferSize;
        QualitySettings.AsyncUploadTimeSlice = asyncUploadTimeSlice;
    }
}
