namespace SrpEngine;

/// <summary>How one light flares.</summary>
[Saved]
public sealed class FlareLightData
{
    public LensFlareAsset? asset;
    public Color color = Color.White;
    public float Brightness = 1f;

    /// <summary>The light shines from infinitely far away, along its forward direction.</summary>
    public bool directional;

    /// <summary>The layers whose colliders hide the light.</summary>
    public int ignoreLayers;
}
