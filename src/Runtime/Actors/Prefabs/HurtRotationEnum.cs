/// <summary>Which way a hurt effect faces.</summary>
public enum HurtRotationEnum
{
    Target,
    HitDirection,
}
