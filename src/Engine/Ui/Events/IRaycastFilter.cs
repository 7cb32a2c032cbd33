using System.Numerics;

namespace Engine;

/// <summary>Decides whether the pointer can hit a graphic on this object or below it.</summary>
public interface IRaycastFilter
{
    /// <param name="screenPoint">In screen pixels from the lower left.</param>
    /// <param name="eventCamera">The camera that the canvas is seen through; none for overlays.</param>
    bool IsHitAllowed(Vector2 screenPoint, Camera? eventCamera);
}
