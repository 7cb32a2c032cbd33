using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine;

/// <summary>Decodes and encodes PNG and JPEG, and is the only place where images are flipped vertically, or turned as a camera was held. Thread-safe.</summary>
public static class ImageFile
{
    /// <summary>Decodes an image file; null if the bytes are not a valid image, or one that takes more memory than this.</summary>
    /// <param name="file">The file's content.</param>
    /// <param name="isPicture">
    /// Whether it is turned as the camera was held. Texture coordinates are laid over the texels as they are stored: modelling tools don't turn an image.
    /// </param>
    /// <param name="maxBytes">The most memory that it may take.</param>
    public static ImageData? Decode(ReadOnlySpan<byte> file, bool isPicture = false, long maxBytes = long.MaxValue)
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
        var image = new ImageData(info.Width, info.Height, rgba);
        if (isPicture)
            image = Turn(image, codec.EncodedOrigin);
        FlipVertically(image.Rgba, image.Width * info.BytesPerPixel);
        return image;
    }

    /// <summary>The size of an image file; null if it can't be decoded. Much quicker than decoding it for JPEG files.</summary>
    public static (int Width, int Height)? Check(ReadOnlySpan<byte> file, bool isPicture)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        if (codec is null || !UnpackLimit.Allows(codec.Info.BytesSize64))
            return null;
        // A JPEG file is made of blocks of 8 texels, each of which gives one then.
        var size = codec.GetScaledDimensions(1f / 8f);
        var info = new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var pixels = new SKBitmap(info);
        if (codec.GetPixels(info, pixels.GetPixels()) != SKCodecResult.Success)
            return null;
        return isPicture && IsOnItsSide(codec.EncodedOrigin) ? (codec.Info.Height, codec.Info.Width) : (codec.Info.Width, codec.Info.Height);
    }

    /// <summary>Whether an image lies otherwise as a picture than it is stored.</summary>
    public static bool IsTurned(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        return codec is not null && codec.EncodedOrigin != SKEncodedOrigin.TopLeft;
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

    private static bool IsOnItsSide(SKEncodedOrigin origin) => origin >= SKEncodedOrigin.LeftTop;

    /// <summary>Turns and mirrors an image whose first row is the top one, so that its origin is at the top left.</summary>
    private static ImageData Turn(ImageData stored, SKEncodedOrigin origin)
    {
        if (origin == SKEncodedOrigin.TopLeft)
            return stored;
        var isMirrored = origin is SKEncodedOrigin.TopRight or SKEncodedOrigin.BottomRight or SKEncodedOrigin.RightTop or SKEncodedOrigin.RightBottom;
        var isUpsideDown = origin is SKEncodedOrigin.BottomRight or SKEncodedOrigin.BottomLeft or SKEncodedOrigin.RightBottom or SKEncodedOrigin.LeftBottom;
        var (width, height) = IsOnItsSide(origin) ? (stored.Height, stored.Width) : (stored.Width, stored.Height);
        var turned = new ImageData(width, height, new byte[stored.Rgba.Length]);
        var source = MemoryMarshal.Cast<byte, uint>(stored.Rgba);
        var target = MemoryMarshal.Cast<byte, uint>(turned.Rgba.AsSpan());
        for (var i = 0; i < target.Length; i++)
        {
            var x = isMirrored ? width - 1 - i % width : i % width;
            var y = isUpsideDown ? height - 1 - i / width : i / width;
            target[i] = source[IsOnItsSide(origin) ? x * stored.Width + y : y * stored.Width + x];
        }
        return turned;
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
