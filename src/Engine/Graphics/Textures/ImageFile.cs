using SkiaSharp;

namespace Engine;

/// <summary>Decodes and encodes PNG and JPEG, and is the only place where images are flipped vertically. Thread-safe.</summary>
public static class ImageFile
{
    /// <summary>Decodes an image file; null if the bytes are not a valid image, or one that takes more memory than this.</summary>
    public static ImageData? Decode(ReadOnlySpan<byte> file, long maxBytes = long.MaxValue)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        if (codec is null)
            return null;
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        if (info.BytesSize64 > maxBytes || !UnpackLimit.Allows(info.BytesSize64))
            return null;
        var rgba = new byte[info.BytesSize];
        unsafe
        {
            fixed (byte* pixels = rgba)
            {
                if (codec.GetPixels(info, (nint)pixels) != SKCodecResult.Success)
                    return null;
            }
        }
        FlipVertically(rgba, info.RowBytes);
        return new ImageData(info.Width, info.Height, rgba);
    }

    /// <summary>The size of an image file; null if it can't be decoded. Much quicker than decoding it for JPEG files.</summary>
    public static (int Width, int Height)? Check(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        if (codec is null || !UnpackLimit.Allows(codec.Info.BytesSize64))
            return null;
        // A JPEG file is made of blocks of 8 texels, each of which gives one then.
        var size = codec.GetScaledDimensions(1f / 8f);
        var info = new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var pixels = new SKBitmap(info);
        return codec.GetPixels(info, pixels.GetPixels()) == SKCodecResult.Success ? (codec.Info.Width, codec.Info.Height) : null;
    }

    public static byte[] EncodePng(ImageData image) => Encode(image, SKEncodedImageFormat.Png, 100);

    /// <param name="image">The source image.</param>
    /// <param name="quality">From 0 to 100.</param>
    public static byte[] EncodeJpeg(ImageData image, int quality = 75) => Encode(image, SKEncodedImageFormat.Jpeg, quality);

    private static byte[] Encode(ImageData image, SKEncodedImageFormat format, int quality)
    {
        var rgba = (byte[])image.Rgba.Clone();
        var info = new SKImageInfo(image.Width, image.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        FlipVertically(rgba, info.RowBytes);
        using var skiaImage = SKImage.FromPixelCopy(info, rgba);
        using var data = skiaImage.Encode(format, quality);
        return data.ToArray();
    }

    private static void FlipVertically(byte[] rows, int rowBytes)
    {
        var spare = new byte[rowBytes];
        for (int top = 0, bottom = rows.Length - rowBytes; top < bottom; top += rowBytes, bottom -= rowBytes)
        {
            rows.AsSpan(top, rowBytes).CopyTo(spare);
            rows.AsSpan(bottom, rowBytes).CopyTo(rows.AsSpan(top));
            spare.CopyTo(rows, bottom);
        }
    }
}
