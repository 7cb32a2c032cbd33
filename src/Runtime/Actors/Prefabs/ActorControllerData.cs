using Brennik;

/// <summary>The projectiles and hurt effects of an actor.</summary>
[Saved]
public sealed class ActorControllerData
{
    public List<ProjectileData> projectiles = [];
    public List<HurtData> hurts = [];
    public AssetID beHurtEffecct = new();
    public string hurtEffectName = "";
    public string beHurtNodeName = "";
    public bool beHurtAttach;
    public float hurtEffectFreeDelay;
    public List<QualityCtrlData> QualityCtrlList = [];
}
