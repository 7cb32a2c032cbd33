using System.Numerics;

namespace SRPWeatherSystem;

/// <summary>A height map of the roofs, seen from above, under which no rain falls.</summary>
public sealed class WeatherHeightMask : DataAsset
{
    /// <summary>The centre of the top of the masked box, and its height in w.</summary>
    public Vector4 cameraPosHeight;

    /// <summary>The box's size along x and z, in x and y.</summary>
    public Vector4 heightmapInfo;

    /// <summary>Red runs from the bottom of the box to its top.</summary>
    public Texture2D? terrainHeightMap;
}
