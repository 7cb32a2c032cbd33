using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A cube texture with a mip chain, such as a sky or a reflection probe.</summary>
[ScriptType("Engine.Cubemap")]
public sealed class Cubemap : Texture
{
    /// <param name="panorama">An equirectangular image with the world's z axis at its centre.</param>
    /// <param name="linear">The image holds linear data instead of sRGB colours.</param>
    public Cubemap(ImageData panorama, bool linear = false)
        : this(Panorama.ToCubeFaces(panorama, linear), linear)
    {
    }

    /// <summary>Uploads the faces that <see cref="Panorama.ToCubeFaces"/> has generated.</summary>
    internal unsafe Cubemap(ImageData[][] faces, bool linear)
    {
        var levels = faces[0];
        (Width, Height, MipCount) = (levels[0].Width, levels[0].Height, levels.Length);
        var (stored, order, type) = TextureFormats.ToGl(TextureFormat.RGBA32, linear);
        var gl = GraphicsDevice.Gl;
        var handle = GraphicsDevice.CreateTexture(TextureTarget.TextureCubeMap);
        gl.TextureStorage2D(handle, (uint)MipCount, stored, (uint)Width, (uint)Height);
        Handle = handle;
        StoredFormat = stored;
        for (var face = 0; face < faces.Length; face++)
        {
            for (var level = 0; level < levels.Length; level++)
            {
                var size = (uint)levels[level].Width;
                fixed (byte* first = faces[face][level].Rgba)
                    gl.TextureSubImage3D(handle, level, 0, 0, face, size, size, 1, order, type, first);
            }
        }
        FilterMode = FilterMode.Trilinear;
    }

    public override TextureDimension Dimension => TextureDimension.Cube;
}
