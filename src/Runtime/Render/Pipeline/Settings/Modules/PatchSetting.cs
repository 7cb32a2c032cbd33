namespace SrpEngine;

/// <summary>Settings of the terrain's patches.</summary>
[Saved]
public sealed class PatchSetting
{
    public Shader? shader;
    public ComputeShader? cullingShader;
    public bool useMeshLod;

    /// <summary>From one to the next, levels and distances must rise, and heights must not.</summary>
    public List<PatchMeshLod> patchMeshLods = [];
    public bool useShaderLod;
    public bool useBakeInfoInMobile;
    public PatchAnalyze analyze;

    /// <summary>Compute shaders choose the patches, where the GPU can do that.</summary>
    public bool useGPUDriven = true;

    /// <summary>Enables a depth pre-pass.</summary>
    public bool usePreZPass;

    /// <summary>Half the width of what is seen of the ground at <see cref="cpuTerrainViewDistance"/>, in metres.</summary>
    public float cpuTerrainViewHalfWidth = 150f;
    public float cpuTerrainViewDistance = 200f;

    /// <summary>The most patches in one instanced draw, without compute shaders.</summary>
    public int cpuTerrainMaxPatch = 128;
}

/// <summary>The distance from which a patch uses a coarser mesh.</summary>
[Saved]
public struct PatchMeshLod
{
    /// <summary>How often the mesh is halved.</summary>
    public int level;
    public float cameraDistance;

    /// <summary>Patches whose heights span more than this keep the finer mesh.</summary>
    public float height;
}

/// <summary>Debug switches for terrain patches.</summary>
[Saved]
public struct PatchAnalyze
{
    public bool off;
    public bool useBakeInfoInEdit;
}
