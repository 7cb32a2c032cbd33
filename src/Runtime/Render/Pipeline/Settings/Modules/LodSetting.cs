namespace SrpEngine;

/// <summary>Level-of-detail and distance culling settings. Sizes are fractions of the viewport, distances are in metres.</summary>
[ScriptOpen]
public sealed class LodSetting : DataAsset, ISetting
{
    public LoadSetting loadSetting = new();
    public CpuCullingSetting cpuCullingSetting = new();
    public GpuCullingSetting gpuCullingSetting = new();
    public LodAnalyze analyze = new();

    /// <summary>Compute shaders choose the levels, if the GPU can read them back.</summary>
    public bool useGPUDriven = true;
    public bool useLodMat = true;

    [NotSaved]
    public bool isDirty;

    public void MarkDirty() => isDirty = true;

    protected override void OnEnable() =>
        gpuCullingSetting.cullingShader = gpuCullingSetting.cullingShader.OrNull() ?? ComputeShader.Find("SrpEngine/LodCulling");

    /// <summary>How meshes of other levels are loaded.</summary>
    [ScriptOpen]
    [Saved]
    public sealed class LoadSetting
    {
        public int loadMeshPerFrame = 5;
        public int asyncLoadThreadCount = 5;

        /// <summary>Seconds that an unused mesh stays loaded.</summary>
        public int cacheTime = 120;
    }

    [ScriptOpen]
    [Saved]
    public sealed class CullingSetting
    {
        public float distance = 100f;
        public float opaqueCullMulFactor = 1f;
        public float alphaTestCullMulFactor = 1f;
    }

    /// <summary>The thresholds at which renderers switch to cheaper materials.</summary>
    [ScriptOpen]
    [Saved]
    public sealed class MaterialSetting
    {
        public bool openLowMaterial;

        /// <summary>Nothing nearer than this changes its material.</summary>
        public float minDistance = 100f;
        public float maxMidDistance = 300f;
        public float maxLowDistance = 800f;
        public float midScreenSize = 0.2f;
        public float lowScreenSize = 0.1f;
    }

    [ScriptOpen]
    [Saved]
    public sealed class CpuCullingSetting
    {
        public float screenSizeMulFactor = 1f;
        public float screenSizeMatMulFactor = 1f;
        public float screenSizeAnimatorMulFactor = 1f;
        public float cullMulFactor = 1f;

        /// <summary>Added to every level that is chosen.</summary>
        public int levelOffset;

        /// <summary>Frames between two LOD updates.</summary>
        public int jobDelayFrame;

        /// <summary>Renderers that change in one frame; below 1 all of them.</summary>
        public int updateSceneObjPerFrame = 50;
        public float minDistance = 25f;

        /// <summary>Nothing nearer than this is skipped.</summary>
        public float minCullDistance = 80f;
        public float minAnimatorCullDistance = 80f;
        public float shaderMidSize = 0.2f;
        public float minShaderMidDistance = 50f;
        public bool sync;
        public MaterialSetting materialSetting = new();
    }

    [ScriptOpen]
    [Saved]
    public sealed class GpuCullingSetting
    {
        public ComputeShader? cullingShader;
        public float screenSizeMulFactor = 1f;
        public float cullMulFactor = 1f;
        public float shaderMidLodDistance = 100f;
        public float shaderMidLodScreenSizeMulFactor = 1f;
        public float shadowCasterScreenSizeMulFactor = 1f;

        /// <summary>The cost that one frame may spend: 10 for a change of state, 100 for a mesh swap; below 1 there is no limit.</summary>
        public int budgetPerFrame = 10000;
        public float minDistance = 25f;
    }

    [ScriptOpen]
    [Saved]
    public sealed class LodAnalyze
    {
        /// <summary>Everything keeps its full detail.</summary>
        public bool off;
    }
}
