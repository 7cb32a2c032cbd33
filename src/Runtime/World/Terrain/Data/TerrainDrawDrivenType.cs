namespace SrpEngine.Terrain;

/// <summary>Who culls a layer's patches.</summary>
public enum TerrainDrawDrivenType
{
    /// <summary>Nothing is drawn.</summary>
    None = 0,

    CPUDriven = 1,

    /// <summary>A compute kernel, or the CPU where the GPU or the settings don't allow that.</summary>
    GPUDriven = 2,
}
