using System.Numerics;

namespace Engine;

/// <summary>Decides whether the pointer can hit a graphic on this object or below it.</summary>
public interface IRaycastFilter
{
    /// <param name="screenPoint">In screen pixels from the lower left.</param>
    /// <param name="eventCamera">The camera that renders the canvas; null for overlays.</param>
    bool IsHitAllowed(Vector2 screenPoint, Camera? eventCamera);
}
