using System.Runtime.InteropServices;
using SkiaSharp;

namespace Generator;

/// <summary>Writes image files: JPEG for what is opaque, PNG for what has alpha.</summary>
public static class ImageFiles
{
    private const int JpegQuality = 88;

    /// <param name="color">Colour (sRGB) of a pixel; the first one is at the bottom left.</param>
    public static void Save(string path, int width, int height, Func<int, int, Color> color)
    {
        var pixels = new byte[width * height * 4];
        Parallel.For(0, height, y =>
        {
            for (var x = 0; x < width; x++)
            {
                var (c, at) = (color(x, y), ((height - 1 - y) * width + x) * 4);
                pixels[at] = ToByte(c.R);
                pixels[at + 1] = ToByte(c.G);
                pixels[at + 2] = ToByte(c.B);
                pixels[at + 3] = ToByte(c.A);
            }
        });
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        Marshal.Copy(pixels, 0, bitmap.GetPixels(), pixels.Length);
        Save(path, bitmap);
    }

    public static void Save(string path, SKBitmap bitmap)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var pixmap = bitmap.PeekPixels();
        using var file = File.Create(path);
        using var stream = new SKManagedWStream(file);
        // Without full colour resolution, normals and fine coloured lines smear.
        if (path.EndsWith(".jpg", StringComparison.Ordinal))
            pixmap.Encode(stream, new SKJpegEncoderOptions(JpegQuality, SKJpegEncoderDownsample.Downsample444, SKJpegEncoderAlphaOption.Ignore));
        else
            pixmap.Encode(stream, new SKPngEncoderOptions(SKPngEncoderFilterFlags.AllFilters, 9));
    }

    private static byte ToByte(float channel) => (byte)Math.Clamp((int)(channel * 255f + 0.5f), 0, 255);
}
