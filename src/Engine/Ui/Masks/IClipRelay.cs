namespace Engine;

/// <summary>Carries a mask's clip rectangle into a nested canvas that overrides sorting, which the mask itself doesn't reach.</summary>
public interface IClipRelay
{
    /// <summary>The rectangle for the graphics on and below this object; null for no clipping.</summary>
    Rect? RelayedClip { get; }

    /// <summary>The mask that has reported the rectangle.</summary>
    RectMask? RelayedMask { get; }
}
