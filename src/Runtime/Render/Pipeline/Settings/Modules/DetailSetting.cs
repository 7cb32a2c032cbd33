namespace SrpEngine;

/// <summary>Grass and other small objects that cover the ground.</summary>
[Saved]
public sealed class DetailSetting
{
    public GpuSetting gpuSetting = new();
    public CpuSetting cpuSetting = new();
    public DetailAnalyze analyze;
    public bool useGPUDriven = true;

    /// <summary>Fewer than this are drawn without compute shaders.</summary>
    public int gpuDrivenThresholdCount;

    /// <summary>Fewer than this are drawn one by one.</summary>
    public int instaningThresoldCount = 32;
    public int instaningCullDistance = 200;
    public bool usePreZPass;

    [Saved]
    public sealed class MeshLod
    {
        public bool useMeshLod;
        public MinMaxFloat cameraDistance = new(200f, 300f);
        public MinMaxFloat cameraSize = new(0.1f, 0.2f);
    }

    [Saved]
    public sealed class ShaderLod
    {
        public bool useShaderLod;
        public MinMaxFloat cameraDistance = new(200f, 300f);
        public MinMaxFloat cameraSize = new(0.1f, 0.2f);
    }

    [Saved]
    public sealed class DetailLod
    {
        public bool useLod;
        public MinMaxFloat cameraDistance = new(200f, 300f);
    }

    /// <summary>Thins out instances with distance.</summary>
    [Saved]
    public sealed class DetailDensityCulling
    {
        public bool useDensityCulling;
        public MinMaxFloat distance = new(32f, 256f);
        public MinMaxFloat density = new(0.2f, 1f);
        public float mulDensity = 1f;
        public int tileSize = 4;
    }

    [Saved]
    public sealed class SizeCulling
    {
        public bool useSizeCulling;
        public float cullingNear = 100f;

        /// <summary>The smallest screen size that is still drawn, as a fraction of the viewport.</summary>
        public float screenSizeCulling = 0.01f;
    }

    [Saved]
    public sealed class GpuSetting
    {
        public ComputeShader? cullingShader;


        /// <summary>The maximum number of instances that one dispatch culls.</summary>
        public int maxCount = 65535;
        public DetailDensityCulling densityCulling = new();
        public SizeCulling sizeCulling = new();
        public DetailLod detailLod = new();
    }

    [Saved]
    public sealed class CpuSetting
    {
        public DetailDensityCulling densityCulling = new();
        public SizeCulling sizeCulling = new();
        public MeshLod meshLod = new();
        public ShaderLod shaderLod = new();
        public int maxStrideCost;
        public bool isSync;
    }

    [Saved]
    public struct DetailAnalyze
    {
        public bool off;
    }
}
