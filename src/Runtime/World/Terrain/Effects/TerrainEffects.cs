namespace SrpEngine.Terrain;

/// <summary>The registry of terrain effects. Whoever adds one removes it.</summary>
[OutlivesRestart]
public sealed class TerrainEffects : Singleton<TerrainEffects>
{
    private readonly HashSet<ITerrainEffect> effects = [];

    public void AddEffect(ITerrainEffect effect) => effects.Add(effect);

    public void RemoveEffect(ITerrainEffect effect) => effects.Remove(effect);

    /// <summary>Appends the effects of a type to a list.</summary>
    public void GetEffect(TerrainEffectType effectType, List<ITerrainEffect> list)
    {
        foreach (var effect in effects)
        {
            if (effect.GetTerrainEffectType() == effectType)
                list.Add(effect);
        }
    }
}
