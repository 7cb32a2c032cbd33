using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A volume texture, filtered along all three axes, such as a colour lookup table or cloud noise.</summary>
public sealed class Texture3D : SlicedTexture
{
    public Texture3D(int width, int height, int depth, TextureFormat format = TextureFormat.RGBA32, int mipCount = 1, bool linear = false)
        : base(TextureTarget.Texture3D, width, height, depth, format, mipCount, linear) => ApplySampling();

    public override TextureDimension Dimension => TextureDimension.Texture3D;

    public override (int Width, int Height, int Slices) SizeOf(int mipLevel) => base.SizeOf(mipLevel) with { Slices = Math.Max(Depth >> mipLevel, 1) };
}
