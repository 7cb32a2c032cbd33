namespace Generator;

/// <summary>A vertex of a triangle. Texture coordinates are in metres, tints as painted (sRGB).</summary>
public struct Corner(Vector3 position, Vector2 uv)
{
    public Vector3 Position = position;
    public Vector2 Uv = uv;
    public Color Tint = Color.White;

    /// <summary>Zero until smoothing gives it one.</summary>
    public Vector3 Normal;

    /// <summary>Zero unless the model was unwrapped for a lightmap.</summary>
    public Vector2 LightmapUv;

    /// <summary>The position without rounding errors, by which coinciding corners are found.</summary>
    public readonly Vector3 RoundedPosition => Shading.Rounded(Position);
}
