namespace SrpEngine;

/// <summary>The light's matrices for one cascade, and its tile in the shadow atlas.</summary>
public sealed class ShadowSliceData
{
    public Matrix4 viewMatrix;
    public Matrix4 projectionMatrix;

    /// <summary>From the world to the tile's part of the shadow map.</summary>
    public Matrix4 shadowTransform;

    /// <summary>The tile's lower left corner, in texels.</summary>
    public int offsetX;

    /// <inheritdoc cref="offsetX"/>
    public int offsetY;

    /// <summary>The tile's width and height, in texels.</summary>
    public int resolution;

    public ShadowSliceData() => Clear();

    public void Clear()
    {
        viewMatrix = projectionMatrix = shadowTransform = Matrix4.Identity;
        offsetX = offsetY = 0;
        resolution = 1024;
    }
}
