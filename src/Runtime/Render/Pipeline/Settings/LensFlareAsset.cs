namespace SrpEngine;

/// <summary>The sprites of a lens flare and where each lies on the line through the light and the centre of the screen.</summary>
public sealed class LensFlareAsset : DataAsset
{
    public Texture2D? flareSprite;
    public bool fadeWithScale;
    public bool fadeWithAlpha;
    public List<SpriteData> spriteBlocks = [];
    public FlareTexModel flareTexModel;
}

/// <summary>One sprite of a lens flare.</summary>
[Saved]
public struct SpriteData
{
    public bool useLightColor;
    public bool useRotation;
    public int index;

    /// <summary>The sprite's part of the texture.</summary>
    public Rect block;
    public float scale;
    public float offset;
    public Color color;
}

/// <summary>How the sprites lie in the texture.</summary>
public enum FlareTexModel { _1x1, _2x2, _4x4, _Mega, _1L4S, _1L2M8S }
