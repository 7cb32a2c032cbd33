using Brennik;

/// <summary>The hurt and hit effects of a skill action.</summary>
[Saved]
public sealed class HurtData
{
    public string Action = "";
    public AssetID HurtEffect = new();
    public string HurtEffectGoName = "";
    public HurtPositionEnum HurtPosition;
    public HurtRotationEnum HurtRotation;
    public int HitCount;
    public float HitInterval;
    public string HitProportion = "";
    public float HurtFreeDelay;
    public float HitFreeDelay;
    public float DelayHurtEffect;
    public float DelayHitEffect;
    public AssetID HitEffect = new();
    public string HitEffectGoName = "";
    public HurtPositionEnum HitPosition;
    public HurtRotationEnum HitRotation;
    public string HurtBtnName = "";
}
