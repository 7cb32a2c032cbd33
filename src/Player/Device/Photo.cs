using SkiaSharp;

namespace Player.Device;

/// <summary>Reads the user's photos and makes smaller copies of them.</summary>
internal static class Photo
{
    private const int Quality = 90;

    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    /// <summary>The images of a folder, newest first.</summary>
    public static string[] List(string folder) =>
    [
        .. new DirectoryInfo(folder).EnumerateFiles()
            .Where(static file => file.Extension.ToUpperInvariant() is ".JPG" or ".JPEG" or ".PNG" or ".WEBP" or ".GIF" or ".BMP")
            .OrderByDescending(static file => file.LastWriteTimeUtc).ThenBy(static file => file.Name, StringComparer.Ordinal)
            .Select(static file => file.FullName),
    ];

    /// <summary>Decodes a photo the way up that it was taken, on white where it is transparent.</summary>
    /// <exception cref="InvalidDataException">It is not an image.</exception>
    public static SKBitmap Open(string path)
    {
        using var codec = SKCodec.Create(path);
        using var stored = codec is null ? null : SKBitmap.Decode(codec);
        if (stored is null)
            throw new InvalidDataException($"{path} is not an image");
        // Cameras store what the sensor saw, and beside it how they were held: turned, mirrored or both.
        var origin = codec!.EncodedOrigin;
        var isTurned = origin >= SKEncodedOrigin.LeftTop;
        var photo = isTurned ? new SKBitmap(stored.Height, stored.Width) : new SKBitmap(stored.Width, stored.Height);
        using var canvas = new SKCanvas(photo);
        canvas.Clear(SKColors.White);
        if (origin is SKEncodedOrigin.TopRight or SKEncodedOrigin.BottomRight or SKEncodedOrigin.RightTop or SKEncodedOrigin.RightBottom)
            canvas.Scale(-1f, 1f, photo.Width * 0.5f, 0f);
        if (origin is SKEncodedOrigin.BottomRight or SKEncodedOrigin.BottomLeft or SKEncodedOrigin.RightBottom or SKEncodedOrigin.LeftBottom)
            canvas.Scale(1f, -1f, 0f, photo.Height * 0.5f);
        if (isTurned)
            canvas.Concat(new SKMatrix(0f, 1f, 0f, 1f, 0f, 0f, 0f, 0f, 1f));
        canvas.DrawBitmap(stored, 0f, 0f, SKSamplingOptions.Default);
        return photo;
    }

    /// <summary>Writes a copy that is at most this wide.</summary>
    public static void Save(SKBitmap photo, int width, string path)
    {
        width = Math.Clamp(width, 1, photo.Width);
        var height = Math.Max((int)((long)photo.Height * width / photo.Width), 1);
        using var copy = photo.Resize(new SKImageInfo(width, height), Smooth);
        using var file = File.Create(path);
        if (!copy.Encode(file, SKEncodedImageFormat.Jpeg, Quality))
            throw new InvalidDataException($"{width} x {height} pixels are too many for a JPEG file");
    }

    /// <summary>The middle of a photo as a small square; null if it can't be read.</summary>
    public static ImageData? Thumbnail(string path, int size)
    {
        try
        {
            using var photo = Open(path);
            var side = Math.Min(photo.Width, photo.Height);
            using var middle = new SKBitmap();
            photo.ExtractSubset(middle, SKRectI.Create((photo.Width - side) / 2, (photo.Height - side) / 2, side, side));
            using var small = middle.Resize(new SKImageInfo(size, size), Smooth);
            using var png = small.Encode(SKEncodedImageFormat.Png, Quality);
            return ImageFile.Decode(png.AsSpan());
        }
        catch (Exception)
        {
            // The decoder throws exceptions of any type, such as for an image that doesn't fit into the memory.
            return null;
        }
    }
}
