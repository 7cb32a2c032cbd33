namespace SrpEngine.Terrain;

/// <summary>The kinds of terrain effects.</summary>
public enum TerrainEffectType { Touch = 0 }
