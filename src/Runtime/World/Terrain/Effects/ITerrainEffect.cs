namespace SrpEngine.Terrain;

/// <summary>Adds shader values to the draws of details, so that they can react to the world.</summary>
public interface ITerrainEffect
{
    void ApplyEffect(CommandBuffer cmd);

    TerrainEffectType GetTerrainEffectType();
}
