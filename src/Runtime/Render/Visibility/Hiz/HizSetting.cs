namespace SrpEngine.Culling;

/// <summary>Hi-Z occlusion culling against the previous frame's depth.</summary>
[ScriptOpen]
[Saved]
public sealed class HizSetting
{
    public bool useHiz;

    /// <summary>Builds the pyramid with compute kernels instead of blits.</summary>
    public bool isGPUDriven = true;
    public ComputeShader? genHizMipmapCS;
    public Shader? genHizMipmap;
    public HizResolution hizResolution = HizResolution.SIZE_512_256;
    public int maxMipmapCount = 9;

    /// <summary>The size of the pyramid's level 0.</summary>
    public enum HizResolution { SIZE_1024_512 = 0, SIZE_512_256 = 1, SIZE_256_128 = 2 }
}
