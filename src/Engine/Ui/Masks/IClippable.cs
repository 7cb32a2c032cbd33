using System.Numerics;

namespace Engine;

/// <summary>
/// Something that a <see cref="RectMask"/> cuts off at its edges. Rectangles are in the space of the nearest canvas scaler above.
/// </summary>
public interface IClippable
{
    GameObject GameObject { get; }

    RectTransform RectTransform { get; }

    /// <summary>A mask above has come or gone: find the one that counts now.</summary>
    void RecalculateClipping();

    /// <summary>Draws nothing while it lies outside the rectangle.</summary>
    void Cull(Rect clipRect, bool validRect);

    /// <param name="clipRect">What is visible, perhaps nothing.</param>
    /// <param name="validRect">False: nothing is cut off any more.</param>
    void SetClipRect(Rect clipRect, bool validRect);

    /// <summary>Width of the edges over which the content fades.</summary>
    void SetClipSoftness(Vector2 softness);
}
