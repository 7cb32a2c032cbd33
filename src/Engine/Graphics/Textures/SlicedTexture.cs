using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The base of textures that are a stack of 2D slices. They keep no CPU copy: what is set is uploaded at once.</summary>
public abstract class SlicedTexture : Texture
{
    private protected SlicedTexture(TextureTarget target, int width, int height, int depth, TextureFormat format, int mipCount, bool linear)
    {
        var gl = GraphicsDevice.Gl;
        var isVolume = target == TextureTarget.Texture3D;
        var maxDepth = gl.GetInteger(isVolume ? GetPName.Max3DTextureSize : GetPName.MaxArrayTextureLayers);
        var maxSize = isVolume ? maxDepth : GraphicsDevice.MaxTextureSize;
        if (width < 1 || height < 1 || depth < 1 || width > maxSize || height > maxSize || depth > maxDepth)
            throw new ArgumentException($"A texture can't be {width} × {height} × {depth} texels large.");
        (Width, Height, Depth, Format, IsLinear) = (width, height, depth, format, linear);
        MipCount = Math.Clamp(mipCount, 1, FullMipCount(width, isVolume ? Math.Max(height, depth) : height));
        StoredFormat = TextureFormats.ToGl(format, linear).Internal;
        var handle = GraphicsDevice.CreateTexture(target);
        gl.TextureStorage3D(handle, (uint)MipCount, StoredFormat, (uint)width, (uint)height, (uint)depth);
        Handle = handle;
        if (format == TextureFormat.Alpha8)
            SwizzleRedToAlpha();
    }

    /// <summary>The number of slices.</summary>
    public int Depth { get; }

    public TextureFormat Format { get; }

    /// <summary>True if the texels hold linear data instead of sRGB colours.</summary>
    public bool IsLinear { get; }

    /// <summary>Uploads one or more whole slices: x runs fastest, then y from the bottom, then the slice.</summary>
    public void SetPixels(ReadOnlySpan<Color> colors, int firstSlice = 0, int mipLevel = 0)
    {
        var data = new byte[colors.Length * TextureFormats.BytesPerTexel(Format)];
        for (var i = 0; i < colors.Length; i++)
            TexelCodec.Write(data, Format, i, colors[i]);
        SetData<byte>(data, firstSlice, mipLevel);
    }

    /// <summary>Uploads one or more whole slices of raw texels.</summary>
    public unsafe void SetData<T>(ReadOnlySpan<T> data, int firstSlice = 0, int mipLevel = 0) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(data);
        var (width, height, depth) = SizeOf(mipLevel);
        var (slices, leftOver) = Math.DivRem(bytes.Length, width * height * TextureFormats.BytesPerTexel(Format));
        if ((uint)mipLevel >= (uint)MipCount || leftOver != 0 || firstSlice < 0 || firstSlice + slices > depth)
            throw new ArgumentException($"{bytes.Length} bytes at slice {firstSlice} are not whole slices of mip level {mipLevel} of '{Name}'.");
        var (_, format, type) = TextureFormats.ToGl(Format, IsLinear);
        fixed (byte* first = bytes)
            GraphicsDevice.Gl.TextureSubImage3D(Handle, mipLevel, 0, 0, firstSlice, (uint)width, (uint)height, (uint)slices, format, type, first);
    }
}
