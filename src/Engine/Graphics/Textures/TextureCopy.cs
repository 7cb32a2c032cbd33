using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// A copy on the GPU from a slice and mip level of one texture to those of another, without scaling or conversion. The formats
/// must match, except for sRGB encoding. The CPU copy of a readable destination is not updated.
/// </summary>
public readonly record struct TextureCopy(Texture Source, int SourceSlice, int SourceMip, Texture Destination, int DestinationSlice, int DestinationMip)
{
    /// <summary>The texels to copy; the whole mip level if null.</summary>
    public (int X, int Y, int Width, int Height)? SourceRegion { get; init; }

    /// <summary>Where the lower left texel goes.</summary>
    public (int X, int Y) DestinationOrigin { get; init; }

    /// <summary>Copies now. Logs an error and returns false if the textures don't fit together.</summary>
    public bool Run()
    {
        if (Source == null || Destination == null || Source.Handle == 0)
            return Fail("a texture is missing or has no content");
        if (Destination is RenderTexture target)
        {
            target.Create();
            target.WriteCount++;
        }
        if (WithoutEncoding(Source.StoredFormat) != WithoutEncoding(Destination.StoredFormat))
            return Fail($"'{Source.Name}' is {Source.StoredFormat}, but '{Destination.Name}' is {Destination.StoredFormat}");
        var size = Source.SizeOf(SourceMip);
        var (x, y, width, height) = SourceRegion ?? (0, 0, size.Width, size.Height);
        if (!Contains(Source, SourceSlice, SourceMip, x, y, width, height))
            return Fail($"the region, slice or mip level lies outside '{Source.Name}'");
        if (!Contains(Destination, DestinationSlice, DestinationMip, DestinationOrigin.X, DestinationOrigin.Y, width, height))
            return Fail($"the region, slice or mip level lies outside '{Destination.Name}'");
        Destination.PrepareWriting();
        GraphicsDevice.WaitForDrawing(Source);
        GraphicsDevice.Gl.CopyImageSubData(
            Source.Handle, TargetOf(Source), SourceMip, x, y, SourceSlice,
            Destination.Handle, TargetOf(Destination), DestinationMip, DestinationOrigin.X, DestinationOrigin.Y, DestinationSlice,
            (uint)width, (uint)height, 1);
        return true;
    }

    private static bool Contains(Texture texture, int slice, int mip, int x, int y, int width, int height)
    {
        var size = texture.SizeOf(mip);
        return (uint)mip < (uint)texture.MipCount && (uint)slice < (uint)size.Slices
            && (x | y | width | height) >= 0 && width <= size.Width - x && height <= size.Height - y;
    }

    private static SizedInternalFormat WithoutEncoding(SizedInternalFormat format) => format switch
    {
        SizedInternalFormat.Srgb8Alpha8 => SizedInternalFormat.Rgba8,
        SizedInternalFormat.Srgb8 => SizedInternalFormat.Rgb8,
        _ => format,
    };

    private static GLEnum TargetOf(Texture texture) => texture.Dimension switch
    {
        TextureDimension.Texture2DArray => GLEnum.Texture2DArray,
        TextureDimension.Cube => GLEnum.TextureCubeMap,
        TextureDimension.Texture3D => GLEnum.Texture3D,
        _ => GLEnum.Texture2D,
    };

    private static bool Fail(string reason)
    {
        Log.Error($"A texture can't be copied: {reason}.");
        return false;
    }
}
