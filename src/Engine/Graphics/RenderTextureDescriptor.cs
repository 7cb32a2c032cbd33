namespace Engine;

/// <summary>All that tells one kind of render texture from another.</summary>
public record struct RenderTextureDescriptor(int Width, int Height, RenderTextureFormat Format = RenderTextureFormat.Default, int DepthBits = 0)
{
    /// <summary>Stores plain numbers instead of sRGB colours where the format leaves the choice.</summary>
    public bool Linear { get; set; }

    public int MipCount { get; set; } = 1;

    /// <summary>Compute shaders write to it.</summary>
    public bool RandomWrite { get; set; }

    /// <summary>What the device makes of the depth bits asked for: 0, 16, 24 or 32. A stencil comes with 24 and more.</summary>
    public readonly int StoredDepthBits => DepthBits switch
    {
        <= 0 => Format is RenderTextureFormat.Depth or RenderTextureFormat.Shadowmap ? 32 : 0,
        <= 16 => 16,
        <= 24 => 24,
        _ => 32,
    };
}
