/*
 * Renders 192 frames and pipes their raw pixels into an ffmpeg process. Save calls Draw with a
 * phase that runs from 0 to just below 1; Draw paints sky, hills and lanterns on one bitmap, then
 * copies it into the frame and mirrors it in the lake. The random generators restart from fixed
 * seeds in each call, so stars and lanterns keep their places between frames. Whatever moves must
 * come back to its start over the loop or jump while out of sight.
 */
using System.Diagnostics;
using SkiaSharp;

namespace Generator;

/// <summary>A seamless loop of sky lanterns that rise over a lake, encoded by ffmpeg.</summary>
public static class LanternFilm
{
    private const int Width = 576;
    private const int Height = 324;
    private const int Shore = 236;
    private const int FrameRate = 24;
    private const int Seconds = 8;
    private const int LanternCount = 26;
    private const int StarCount = 70;

    public static void Save(string path)
    {
        // Options before the input describe the raw stream and must match the size and pixel
        // format of Draw's frames. The yuv420p output needs an even width and height.
        string[] arguments =
        [
            "-y", "-loglevel", "error", "-f", "rawvideo", "-pix_fmt", "rgba", "-s", $"{Width}x{Height}", "-r", $"{FrameRate}", "-i", "-",
            "-c:v", "libx264", "-crf", "25", "-g", $"{2 * FrameRate}", "-pix_fmt", "yuv420p", "-movflags", "+faststart", "-bitexact", path,
        ];
        using var encoder = Process.Start(new ProcessStartInfo("ffmpeg", arguments) { RedirectStandardInput = true })!;
        for (var frame = 0; frame < Seconds * FrameRate; frame++)
        {
            // The last phase is 191 / 192. Phase 1 would repeat the first frame and make the loop
            // stutter.
            using var image = Draw((float)frame / (Seconds * FrameRate));
            // The raw stream has no frame headers, so ffmpeg counts bytes: 576 × 324 × 4 = 746,496
            // for each image.
            encoder.StandardInput.BaseStream.Write(image.GetPixelSpan());
        }
        // Closing the pipe tells ffmpeg that the film is over; without it, WaitForExit would wait
        // forever.
        encoder.StandardInput.Close();
        encoder.WaitForExit();
        if (encoder.ExitCode != 0)
            throw new IOException($"ffmpeg could not write {path}.");
    }

    /// <param name="phase">From 0 to 1 over the loop.</param>
    public static SKBitmap Draw(float phase)
    {
        using var sky = new SKBitmap(Width, Shore);
        using (var above = new SKCanvas(sky))
        {
            DrawSky(above);
            DrawHills(above, 0xff4a2f5c, 62f, 1.3f);
            DrawHills(above, 0xff261a3c, 30f, 4.1f);
            DrawLanterns(above, phase);
        }

        var frame = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888));
        using var canvas = new SKCanvas(frame);
        using var image = SKImage.FromBitmap(sky);
        canvas.DrawImage(image, 0f, 0f, SKSamplingOptions.Default);
        // The lake mirrors the sky row by row, each shifted by a ripple that grows towards the viewer.
        for (var depth = 0; depth < Height - Shore; depth++)
        {
            // Four whole waves pass per loop, so the ripple ends where it began.
            var ripple = MathF.Sin(MathF.Sqrt(depth) * 9f - phase * MathF.Tau * 4f) * depth * 0.05f;
            // Two sky rows are skipped through per lake row, which squashes the reflection; the
            // deepest reads row 61. The ripple stays below 4.4 pixels, so the 6-pixel margin keeps
            // the source inside the sky.
            var source = SKRect.Create(6f + ripple, Shore - 1 - depth * 2, Width - 12f, 1f);
            canvas.DrawImage(image, source, SKRect.Create(0f, Shore + depth, Width, 1f), new SKSamplingOptions(SKFilterMode.Linear));
        }
        using var water = new SKPaint { Color = 0x60141030 };
        canvas.DrawRect(0f, Shore, Width, Height - Shore, water);
        return frame;
    }

    private static void DrawSky(SKCanvas canvas)
    {
        using var dusk = SKShader.CreateLinearGradient(SKPoint.Empty, new SKPoint(0f, Shore), [0xff151436, 0xff43306a, 0xffd9795e], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = dusk, IsAntialias = true, IsDither = true };
        canvas.DrawPaint(paint);
        (paint.Shader, paint.Color) = (null, 0xa0fff0dc);
        var random = new Random(3);
        for (var i = 0; i < StarCount; i++)
            canvas.DrawCircle(random.Next(Width), random.Next(Shore / 2), 0.4f + random.NextSingle() * 0.6f, paint);
        var moon = new SKPoint(Width * 0.74f, Shore * 0.34f);
        DrawGlow(canvas, moon, 90f, 0x60ffe8c0);
        paint.Color = 0xfffaecc8;
        canvas.DrawCircle(moon, 28f, paint);
    }

    private static void DrawHills(SKCanvas canvas, SKColor color, float height, float seed)
    {
        using var paint = new SKPaint { Color = color, IsAntialias = true };
        for (var x = 0; x < Width; x++)
        {
            // The absolute sine has sharp kinks at its zeros, which become the summits, and the
            // second sine roughens the outline.
            var peaks = 1f - MathF.Abs(MathF.Sin(x * 0.011f + seed)) * 0.7f + 0.16f * MathF.Sin(x * 0.047f + seed * 3f);
            canvas.DrawRect(x, Shore - height * peaks, 1f, Shore, paint);
        }
    }

    private static void DrawLanterns(SKCanvas canvas, float phase)
    {
        using var shape = SKPath.ParseSvgPathData("M-0.55 1 C-0.8 0.2 -1.1 -1.2 0 -1.2 C1.1 -1.2 0.8 0.2 0.55 1 Q0 1.2 -0.55 1 Z");
        using var paper = SKShader.CreateLinearGradient(new SKPoint(0f, -1.2f), new SKPoint(0f, 1f), [0xffd8482a, 0xffff9a3c, 0xfffff0b0], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = paper, IsAntialias = true };
        var random = new Random(11);
        for (var i = 0; i < LanternCount; i++)
        {
            // The cube keeps most lanterns small: number 13 has size 4.6, the last about 14.6.
            // Sizes grow with i, so near lanterns cover distant ones.
            var size = 3f + 13f * MathF.Pow((float)i / LanternCount, 3f);
            // The random calls must keep their order, since another call in between would shift
            // the lanterns that follow.
            var rise = (phase + random.NextSingle()) % 1f;
            var sway = MathF.Sin((rise * 2f + random.NextSingle()) * MathF.Tau);
            // At both ends of the rise the lantern and its glow are just outside the sky, which
            // hides the jump back to the bottom.
            var center = new SKPoint(random.Next(Width) + (sway + rise * 4f) * size * 0.6f, Maths.Lerp(Shore + 3f * size, -3f * size, rise));
            DrawGlow(canvas, center, 3f * size, 0x70ff9040);
            canvas.Save();
            canvas.Translate(center);
            canvas.RotateDegrees(sway * 5f);
            canvas.Scale(size);
            canvas.DrawPath(shape, paint);
            canvas.Restore();
        }
    }

    private static void DrawGlow(SKCanvas canvas, SKPoint center, float radius, SKColor color)
    {
        // Fading to the same colour without alpha, instead of to transparent black, keeps the rim
        // from turning grey.
        using var falloff = SKShader.CreateRadialGradient(center, radius, [color, color.WithAlpha(0)], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = falloff };
        canvas.DrawCircle(center, radius, paint);
    }
}
