/*
 * Ties an image uniform to a fixed image unit and binds a render texture there for reading and
 * writing. ProgramInterface picks the uniforms with IsImage and takes the format from FormatOf;
 * null there means the texture's own format.
 */
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>An image uniform of a compute program.</summary>
internal sealed class ImageSlot(int id, int unit, InternalFormat? format)
{
    public int Id { get; } = id;

    public static bool IsImage(UniformType type) =>
        (GLEnum)type is GLEnum.Image2D or GLEnum.UnsignedIntImage2D or GLEnum.IntImage2D;

    /// <summary>Integer images reinterpret the bits of whatever 32-bit format the texture has.</summary>
    public static InternalFormat? FormatOf(UniformType type) => type switch
    {
        (UniformType)GLEnum.UnsignedIntImage2D => InternalFormat.R32ui,
        (UniformType)GLEnum.IntImage2D => InternalFormat.R32i,
        _ => null,
    };

    public void Bind(in PropertyValue value)
    {
        if (value.Reference is RenderTexture { IsDepthOnly: false } texture && texture != null)
        {
            // Comes before Handle is read for the binding.
            texture.Create();
            texture.WriteCount++;
            // The value's number selects the mip level.
            GraphicsDevice.Gl.BindImageTexture((uint)unit, texture.Handle, (int)value.Number, false, 0, BufferAccessARB.ReadWrite,
                format ?? (InternalFormat)texture.StoredFormat);
        }
        else
        {
            // Texture 0 empties the unit, so that no earlier image stays bound to it.
            GraphicsDevice.Gl.BindImageTexture((uint)unit, 0, 0, false, 0, BufferAccessARB.ReadWrite, InternalFormat.R32f);
        }
    }
}
