using System.Numerics;

namespace Engine;

/// <summary>One hit of a UI raycast.</summary>
/// <param name="GameObject">The object that was hit; null for a miss.</param>
/// <param name="Camera">The camera that the ray came from; null for overlays.</param>
/// <param name="ScreenPosition">In screen pixels from the lower left.</param>
/// <param name="Distance">From the camera to the canvas, if that stands in the world.</param>
/// <param name="SortingLayer">Of the canvas.</param>
/// <param name="SortingOrder">Of the canvas.</param>
/// <param name="CanvasIndex">The canvas's draw sequence, which breaks ties in sorting order.</param>
/// <param name="DrawIndex">The graphic's index in the canvas's back-to-front order.</param>
[ScriptType("Engine.EventSystems.RaycastResult")]
public readonly record struct RaycastResult(
    [property: ScriptMember] GameObject? GameObject, Camera? Camera, Vector2 ScreenPosition, float Distance,
    int SortingLayer, int SortingOrder, int CanvasIndex, int DrawIndex)
{
    /// <summary>Sorts the topmost hit first.</summary>
    internal static readonly Comparison<RaycastResult> TopFirst = static (a, b) =>
    {
        var overlay = (a.Camera == null).CompareTo(b.Camera == null);
        if (overlay != 0)
            return -overlay;
        if (a.Camera != null && b.Camera != null && !ReferenceEquals(a.Camera, b.Camera) && a.Camera.Depth != b.Camera.Depth)
            return b.Camera.Depth.CompareTo(a.Camera.Depth);
        if (a.SortingLayer != b.SortingLayer)
            return b.SortingLayer.CompareTo(a.SortingLayer);
        if (a.SortingOrder != b.SortingOrder)
            return b.SortingOrder.CompareTo(a.SortingOrder);
        if (a.Distance != b.Distance)
            return a.Distance.CompareTo(b.Distance);
        return a.CanvasIndex != b.CanvasIndex ? b.CanvasIndex.CompareTo(a.CanvasIndex) : b.DrawIndex.CompareTo(a.DrawIndex);
    };
}
