/// <summary>Where on its target a projectile or a hurt effect lands.</summary>
public enum HurtPositionEnum
{
    Root,
    HurtPoint,
}
