/*
 * Decodes an image file once into an array of floating-point pixels and then answers lookups by
 * blending the four nearest ones, wrapping around at the borders.
 */
using SkiaSharp;

namespace Generator;

/// <summary>A texture or picture in memory, in linear colours; repeats at its edges.</summary>
public sealed class Picture
{
    private readonly int width, height;
    private readonly Vector4[] pixels;

    public Picture(string path, bool isColor)
    {
        using var bitmap = SKBitmap.Decode(path, new SKImageInfo(0, 0, SKColorType.Rgba8888, SKAlphaType.Unpremul) is var info
            ? info.WithSize(SKBitmap.DecodeBounds(path).Size) : info);
        (width, height) = (bitmap.Width, bitmap.Height);
        pixels = new Vector4[width * height];
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
        {
            var p = bitmap.GetPixel(x, y);
            var color = new Color(p.Red / 255f, p.Green / 255f, p.Blue / 255f, p.Alpha / 255f);
            // Rows are stored bottom up, so that v grows upwards. Only colours are made linear;
            // normal maps hold directions and must keep their values.
            pixels[(height - 1 - y) * width + x] = (isColor ? color.ToLinear() : color).ToVector();
        }
    }

    public Vector4 At(Vector2 uv)
    {
        // Pixel centres lie at halves: with a width of 4, u = 0 gives -0.5, an even blend of
        // columns 3 and 0.
        var x = (uv.X - MathF.Floor(uv.X)) * width - 0.5f;
        var y = (uv.Y - MathF.Floor(uv.Y)) * height - 0.5f;
        var (left, low) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        return Vector4.Lerp(
            Vector4.Lerp(Pixel(left, low), Pixel(left + 1, low), x - left),
            Vector4.Lerp(Pixel(left, low + 1), Pixel(left + 1, low + 1), x - left), y - low);
    }

    private Vector4 Pixel(int x, int y) => pixels[(y + height) % height * width + (x + width) % width];
}
