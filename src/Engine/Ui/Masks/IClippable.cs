using System.Numerics;

namespace Engine;

/// <summary>
/// Something that a <see cref="RectMask"/> clips. Rectangles are in the space of the nearest canvas scaler.
/// </summary>
public interface IClippable
{
    GameObject GameObject { get; }

    /// <summary>Finds the enclosing mask again, after one was enabled or disabled.</summary>
    void RecalculateClipping();

    /// <summary>Culls the object while it lies entirely outside the rectangle.</summary>
    void Cull(Rect clipRect, bool validRect);

    /// <param name="clipRect">The visible area, which may be empty.</param>
    /// <param name="validRect">False turns clipping off.</param>
    void SetClipRect(Rect clipRect, bool validRect);

    /// <summary>Width of the edges over which the content fades.</summary>
    void SetClipSoftness(Vector2 softness);
}
