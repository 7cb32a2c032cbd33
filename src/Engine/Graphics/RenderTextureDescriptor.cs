namespace Engine;

/// <summary>All that tells one kind of render texture from another.</summary>
public record struct RenderTextureDescriptor(int Width, int Height, RenderTextureFormat Format = RenderTextureFormat.Default, int DepthBits = 0)
{
    /// <summary>Stores plain numbers instead of sRGB colours where the format leaves the choice.</summary>
    public bool Linear { get; set; }

    public int MipCount { get; set; } = 1;

    /// <summary>Compute shaders write to it.</summary>
    public bool RandomWrite { get; set; }
}
