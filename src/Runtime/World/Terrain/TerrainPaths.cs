namespace SrpEngine.Terrain;

/// <summary>Lets scripts switch loaded terrains between the GPU-driven and the CPU renderers of the active pipeline asset.</summary>
[ScriptOpen]
public static class TerrainPaths
{
    public static bool IsGroundGpuDriven
    {
        get => Setting.patch.useGPUDriven;
        set => Change(ref Setting.patch.useGPUDriven, value);
    }

    public static bool AreDetailsGpuDriven
    {
        get => Setting.detail.useGPUDriven;
        set => Change(ref Setting.detail.useGPUDriven, value);
    }

    private static TerrainSetting Setting =>
        SRPEngine.GetPipelineAsset() is { } asset ? asset.terrainSetting : throw new InvalidOperationException("No render pipeline asset is active.");

    private static void Change(ref bool setting, bool value)
    {
        if (setting != value)
            Terrains.Instance.RefreshTerrains();
        setting = value;
    }
}
