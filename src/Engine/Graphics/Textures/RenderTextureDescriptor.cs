namespace Engine;

/// <summary>The size and format of a render texture, and the key of the texture pool.</summary>
public record struct RenderTextureDescriptor(int Width, int Height, RenderTextureFormat Format = RenderTextureFormat.Default, int DepthBits = 0)
{
    /// <summary>Stores linear data instead of sRGB colours where the format allows both.</summary>
    public bool Linear { get; set; }

    public int MipCount { get; set; } = 1;

    /// <summary>Compute shaders can write to the texture as an image.</summary>
    public bool RandomWrite { get; set; }

    /// <summary>The depth precision that is allocated: 0, 16, 24 or 32. From 24 bits on there is a stencil buffer too.</summary>
    public readonly int StoredDepthBits => DepthBits switch
    {
        <= 0 => Format is RenderTextureFormat.Depth or RenderTextureFormat.Shadowmap ? 32 : 0,
        <= 16 => 16,
        <= 24 => 24,
        _ => 32,
    };
}
