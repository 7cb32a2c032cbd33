using SkiaSharp;

namespace Generator;

/// <summary>Squares with round corners, to be stretched to any size.</summary>
public static class Panels
{
    public static SKBitmap Filled(int size, float radius) => Paint(size, canvas =>
    {
        using var paint = White();
        canvas.DrawRoundRect(0f, 0f, size, size, radius, radius, paint);
    });

    public static SKBitmap Outline(int size, float radius, float width) => Paint(size, canvas =>
    {
        using var paint = White();
        paint.IsStroke = true;
        paint.StrokeWidth = width;
        canvas.DrawRoundRect(width / 2f, width / 2f, size - width, size - width, radius - width / 2f, radius - width / 2f, paint);
    });

    /// <param name="size">Of the image, with room for the blur.</param>
    /// <param name="radius">Of the corners.</param>
    /// <param name="blur">How soft the shadow is.</param>
    public static SKBitmap Shadow(int size, float radius, float blur) => Paint(size, canvas =>
    {
        using var paint = White();
        using var filter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        paint.MaskFilter = filter;
        var room = blur * 2f;
        canvas.DrawRoundRect(room, room, size - 2f * room, size - 2f * room, radius, radius, paint);
    });

    internal static SKPaint White() => new() { Color = SKColors.White, IsAntialias = true };

    internal static SKBitmap Paint(int size, Action<SKCanvas> draw)
    {
        // White everywhere, so that edges don't darken when the image is drawn larger or smaller.
        var bitmap = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        using var shape = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(shape))
            draw(canvas);
        for (var y = 0; y < size; y++)
        {
            for (var x = 0; x < size; x++)
                bitmap.SetPixel(x, y, SKColors.White.WithAlpha(shape.GetPixel(x, y).Alpha));
        }
        return bitmap;
    }
}
