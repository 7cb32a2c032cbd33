using Brennik;

/// <summary>The projectile of a skill action.</summary>
[Saved]
public sealed class ProjectileData
{
    public string Action = "";
    public HurtPositionEnum HurtPosition;
    public AssetID Projectile = new();
    public string ProjectilGoName = "";
    public string FromPosHierarchyPath = "";
    public float DelayProjectileEff;
    public float DeleProjectileDelay;
    public string ProjectilNodeHierarchyPath = "";
    public string ProjectileBtnName = "";
}
