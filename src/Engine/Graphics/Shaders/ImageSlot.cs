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
        var texture = value.Reference as RenderTexture;
        var handle = texture is { IsDepthOnly: false } ? texture.Handle : 0;
        GraphicsDevice.Gl.BindImageTexture((uint)unit, handle, (int)value.Vector.X, false, 0, BufferAccessARB.ReadWrite,
            format ?? (InternalFormat)(texture.OrNull()?.StoredFormat ?? SizedInternalFormat.R32f));
    }
}
