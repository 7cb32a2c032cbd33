namespace SrpEngine.Terrain;

/// <summary>The terrain's constants. The limits of sizes are for authoring tools; the game doesn't enforce them.</summary>
public static class TerrainCore
{
    public const string TerrainEditLayerName = "TerrainEdit";
    public const int MaxSplatCount = 16;
    public const int MaxTerrainWidth = 1000;
    public const int MaxTerrainLength = 1000;
    public const int MaxTerrainHeight = 600;
    public const int MaxPatchSize = 100;
    public const int MaxPatchMeshLodCount = 6;
    public const int PathCBufferLength = 1024;
}
