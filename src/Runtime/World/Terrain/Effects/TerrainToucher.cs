namespace SrpEngine.Terrain;

/// <summary>Bends the terrain's grass away from its object while it is enabled. Only one toucher acts at a time.</summary>
public sealed class TerrainToucher : Behaviour
{
    private readonly TerrainDetailTouchEffect effect = new();

    protected override void OnCreate() => effect.AddTrigger(Transform);

    protected override void OnEnable() => TerrainEffects.Instance.AddEffect(effect);

    protected override void OnDisable() => TerrainEffects.Instance.RemoveEffect(effect);
}
