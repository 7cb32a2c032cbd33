using System.Numerics;

namespace Brennik;

/// <summary>An invisible graphic that keeps the pointer from reaching what lies beneath its rectangle.</summary>
public sealed class UIBlock : RaycastArea, IRaycastFilter
{
    public bool IsHitAllowed(Vector2 screenPoint, Camera? eventCamera) => true;
}
