namespace SrpEngine;

/// <summary>The patches that the ground is made of.</summary>
[Saved]
public sealed class PatchSetting
{
    public Shader? shader;
    public ComputeShader? cullingShader;
    public bool useMeshLod;

    /// <summary>From one to the next, levels and distances must rise and heights fall.</summary>
    public List<PatchMeshLod> patchMeshLods = [];
    public bool useShaderLod;
    public bool useBakeInfoInMobile;
    public PatchAnalyze analyze;

    /// <summary>Compute shaders choose the patches, where the device can do that.</summary>
    public bool useGPUDriven = true;

    /// <summary>Draws depth first.</summary>
    public bool usePreZPass;

    /// <summary>Half the width of what is seen of the ground at <see cref="cpuTerrainViewDistance"/>, in metres.</summary>
    public float cpuTerrainViewHalfWidth = 150f;
    public float cpuTerrainViewDistance = 200f;

    /// <summary>The most patches drawn at once without compute shaders.</summary>
    public int cpuTerrainMaxPatch = 128;
}

/// <summary>From where on a patch is drawn with a coarser mesh.</summary>
[Saved]
public struct PatchMeshLod
{
    /// <summary>How often the mesh is halved.</summary>
    public int level;
    public float cameraDistance;
    public float height;
}

/// <summary>Switches for looking at the ground's parts.</summary>
[Saved]
public struct PatchAnalyze
{
    public bool off;
    public bool useBakeInfoInEdit;
}
