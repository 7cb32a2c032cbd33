/*
 * Draws plants with Skia into one square bitmap and prepares it for use as a texture. Paint has
 * Quarter set up clip, origin and direction for each plant, whose method then builds it from Twig,
 * Blade, MapleLeaf or plain lines, back to front. FillGaps comes last, once the canvas is closed,
 * and returns a new bitmap. The drawing helpers keep no state; the order of the random calls
 * decides the picture.
 */
using SkiaSharp;

namespace Generator;

/// <summary>A texture atlas with the leaf clusters of all plants: maple and pine above, bamboo and grass below.</summary>
public static partial class Foliage
{
    private const int Size = 1024, Half = Size / 2;

    public static SKBitmap Paint()
    {
        var bitmap = new SKBitmap(new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            Quarter(canvas, 0, 0, Maple);
            Quarter(canvas, Half, 0, Pine);
            Quarter(canvas, 0, Half, Bamboo);
            Quarter(canvas, Half, Half, Grass);
        }

        return FillGaps(bitmap, 2);
    }

    /// <summary>Draws with the origin at the middle of the quarter's lower edge, where the twig begins, y pointing up.</summary>
    private static void Quarter(SKCanvas canvas, int left, int top, Action<SKCanvas, Random> draw)
    {
        canvas.Save();
        // Set before the origin moves, so in atlas pixels. It is needed: a maple leaf can reach
        // 185 + 48 * 1.75 = 269 to the side, but the quarter ends at 253, and the rest would land
        // on its neighbour.
        canvas.ClipRect(new SKRect(left + 3, top + 3, left + Half - 3, top + Half - 3));
        // Move first, then flip, so that the flip turns about the new origin. Plants can use x
        // from -253 to 253 and y from -1 to 505.
        canvas.Translate(left + Half / 2f, top + Half - 4);
        canvas.Scale(1f, -1f);
        // A generator of its own for each plant: changing the random calls of one leaves the
        // others as they were.
        draw(canvas, new Random(7));
        canvas.Restore();
    }

    private static void Maple(SKCanvas canvas, Random random)
    {
        Twig(canvas, 0xFF4A2A20, 7f, new(0, 0), new(10, 200), new(-10, 440));
        Twig(canvas, 0xFF4A2A20, 4f, new(4, 120), new(-80, 210), new(-170, 260));
        Twig(canvas, 0xFF4A2A20, 4f, new(6, 170), new(90, 260), new(170, 300));
        uint[] reds = [0xFF8E2412, 0xFFB03A16, 0xFFC9501C, 0xFFD96A24, 0xFFE28A35];
        for (var i = 0; i < 72; i++)
        {
            // Later leaves lie on top and catch more light.
            var angle = random.NextSingle() * MathF.Tau;
            // The root spreads the leaves evenly over the oval, as a quarter of its area lies
            // within half its radius; without it they would crowd in the middle.
            var away = MathF.Sqrt(random.NextSingle());
            // The first leaf gets shade 0 or 1, the one at 36 gets 2 or 3; the last could reach 5,
            // hence the limit.
            var shade = reds[Math.Min(4, (int)(i / 72f * 4f + random.NextSingle() * 1.6f))];
            canvas.Save();
            canvas.Translate(MathF.Cos(angle) * away * 185f, 262f + MathF.Sin(angle) * away * 178f);
            canvas.RotateDegrees(random.NextSingle() * 360f);
            canvas.Scale(1.15f + 0.6f * random.NextSingle());
            MapleLeaf(canvas, shade);
            canvas.Restore();
        }
    }

    private static void MapleLeaf(SKCanvas canvas, uint color)
    {
        ReadOnlySpan<float> lobes = [48f, 44f, 33f, 20f];
        using var leaf = new SKPathBuilder();
        leaf.MoveTo(0f, -10f);
        for (var lobe = -3; lobe <= 3; lobe++)
        {
            var tip = Turned(lobe * 42f, lobes[Math.Abs(lobe)]);
            if (lobe == -3) leaf.LineTo(tip);
            else leaf.QuadTo(Turned(lobe * 42f - 9f, lobes[Math.Abs(lobe)] * 0.5f), tip);
            // The notch lies halfway to the next lobe, 15 out: at 21 degrees after the middle one.
            // The last lobe has none, as Close leads back to the stem.
            if (lobe < 3) leaf.QuadTo(Turned(lobe * 42f + 9f, lobes[Math.Abs(lobe)] * 0.5f), Turned(lobe * 42f + 21f, 15f));
        }

        leaf.Close();
        using var fill = new SKPaint { Color = new SKColor(color), IsAntialias = true };
        using var shape = leaf.Detach();
        canvas.DrawPath(shape, fill);
        using var vein = new SKPaint { Color = new SKColor(0x70FFD9A0), IsAntialias = true, StrokeWidth = 1.6f, IsStroke = true };
        for (var lobe = -2; lobe <= 2; lobe++)
            canvas.DrawLine(new SKPoint(0f, -8f), Turned(lobe * 42f, lobes[Math.Abs(lobe)] * 0.8f), vein);
    }

    private static void Pine(SKCanvas canvas, Random random)
    {
        Twig(canvas, 0xFF4B3A2A, 9f, new(0, 0), new(-6, 150), new(4, 330));
        Twig(canvas, 0xFF4B3A2A, 6f, new(0, 90), new(-70, 170), new(-130, 210));
        Twig(canvas, 0xFF4B3A2A, 6f, new(0, 120), new(70, 200), new(140, 220));
        (float X, float Y, float Size)[] tufts =
            [(0, 50, 95), (-55, 100, 95), (60, 115, 95), (-120, 160, 90), (125, 170, 90), (0, 160, 105), (-160, 225, 80), (165, 235, 80), (-65, 220, 105), (70, 230, 105), (-110, 300, 95), (115, 305, 95), (0, 290, 110), (-45, 370, 95), (50, 375, 95)];
        foreach (var (x, y, size) in tufts)
            for (var i = 0; i < 170; i++)
            {
                // Needles fan upwards; the first ones are the shaded ones below.
                var light = i / 170f * 0.75f + random.NextSingle() * 0.25f;
                // Up to 145 degrees to either side of straight up, which leaves 70 degrees free
                // below the tuft.
                var angle = (random.NextSingle() - 0.5f) * 290f;
                using var needle = new SKPaint
                {
                    Color = Between(0xFF1F3318, 0xFF7F9A4C, light * light),
                    IsAntialias = true,
                    StrokeWidth = 2.8f,
                    IsStroke = true,
                    StrokeCap = SKStrokeCap.Round,
                };
                var end = Turned(angle, size * (0.6f + 0.4f * random.NextSingle()));
                canvas.DrawLine(x, y, x + end.X, y + end.Y, needle);
            }
    }

    private static void Bamboo(SKCanvas canvas, Random random)
    {
        Twig(canvas, 0xFF6B7336, 6f, new(0, 0), new(30, 220), new(-20, 430));
        Twig(canvas, 0xFF6B7336, 4f, new(10, 130), new(110, 220), new(170, 330));
        Twig(canvas, 0xFF6B7336, 4f, new(14, 180), new(-90, 270), new(-160, 350));
        for (var i = 0; i < 84; i++)
        {
            var light = i / 84f * 0.7f + random.NextSingle() * 0.3f;
            var side = random.NextSingle() * 2f - 1f;
            canvas.Save();
            // Later leaves spread wider: at most 37 from the middle for the first, 193 for the
            // last.
            canvas.Translate(side * 150f * (0.25f + i / 80f), 130f + 270f * random.NextSingle() - MathF.Abs(side) * 20f);
            // Leans outwards by up to 75 degrees, give or take 30; about a third are turned right
            // round.
            canvas.RotateDegrees(-side * 75f + 180f * (random.NextSingle() < 0.35f ? 1 : 0) + (random.NextSingle() - 0.5f) * 60f);
            Blade(canvas, Between(0xFF33481C, 0xFF9DAE54, light), 13f + 6f * random.NextSingle(), 105f + 50f * random.NextSingle(), 6f);
            canvas.Restore();
        }
    }

    private static void Grass(SKCanvas canvas, Random random)
    {
        for (var i = 0; i < 90; i++)
        {
            var light = i / 90f * 0.7f + random.NextSingle() * 0.3f;
            var side = random.NextSingle() * 2f - 1f;
            canvas.Save();
            // The blades start below the clip's edge at -1, so their cut ends don't show.
            canvas.Translate(side * 110f, -6f);
            canvas.RotateDegrees(-side * 28f + (random.NextSingle() - 0.5f) * 22f);
            Blade(canvas, Between(0xFF2F4219, 0xFF9AA650, light), 8f + 3f * random.NextSingle(), 230f + 230f * random.NextSingle() * (1f - 0.4f * MathF.Abs(side)), side * 60f);
            canvas.Restore();
        }
    }

    /// <summary>
    /// The curves only approach their control points, so a straight blade is about 1.2 times width
    /// across at its widest.
    /// </summary>
    private static void Blade(SKCanvas canvas, SKColor color, float width, float length, float bend)
    {
        using var blade = new SKPathBuilder();
        blade.MoveTo(-width * 0.3f, 0f);
        blade.QuadTo(-width, length * 0.45f, bend, length);
        blade.QuadTo(width, length * 0.45f, width * 0.3f, 0f);
        blade.Close();
        using var fill = new SKPaint { Color = color, IsAntialias = true };
        using var shape = blade.Detach();
        canvas.DrawPath(shape, fill);
    }

    /// <summary>
    /// The twig bends towards by without touching it: the maple's middle one, pulled to (10, 200),
    /// passes (2.5, 210) halfway.
    /// </summary>
    private static void Twig(SKCanvas canvas, uint color, float width, SKPoint from, SKPoint by, SKPoint to)
    {
        using var path = new SKPathBuilder();
        path.MoveTo(from);
        path.QuadTo(by, to);
        using var stroke = new SKPaint { Color = new SKColor(color), IsAntialias = true, StrokeWidth = width, IsStroke = true, StrokeCap = SKStrokeCap.Round };
        using var shape = path.Detach();
        canvas.DrawPath(shape, stroke);
    }

    /// <summary>
    /// Zero degrees points up and positive ones turn right, so 90 gives (length, 0). RotateDegrees
    /// goes the other way here, as the y axis is flipped.
    /// </summary>
    private static SKPoint Turned(float degrees, float length)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.DegreesToRadians);
        return new SKPoint(sin * length, cos * length);
    }

    /// <summary>
    /// The result is opaque, whatever alpha the two colours have. The fraction must stay within 0
    /// to 1, since the cast to byte doesn't clamp.
    /// </summary>
    private static SKColor Between(uint from, uint to, float fraction)
    {
        var (a, b) = (new SKColor(from), new SKColor(to));
        return new SKColor(Mix(a.Red, b.Red), Mix(a.Green, b.Green), Mix(a.Blue, b.Blue));

        byte Mix(byte x, byte y) => (byte)(x + (y - x) * fraction);
    }

    /// <summary>Gives the see-through parts the colour of the leaves nearby: else edges turn dark when the texture is scaled.</summary>
    /// <param name="painted">The picture.</param>
    /// <param name="parts">How many pictures lie side by side, and above each other.</param>
    private static SKBitmap FillGaps(SKBitmap painted, int parts)
    {
        // Height is taken to equal width, so the picture must be square.
        var size = painted.Width;
        // Not premultiplied, because premultiplied pixels can't keep a colour at alpha 0.
        var result = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        // Shrinks each picture to a single pixel, its average. As the source is premultiplied,
        // empty pixels add no black to the colour that GetPixel reads back.
        using var average = painted.Resize(new SKImageInfo(parts, parts, SKColorType.Rgba8888, SKAlphaType.Premul), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                var pixel = painted.GetPixel(x, y);
                // Almost invisible pixels are emptied too. The division finds the picture a pixel
                // belongs to: with 2 parts in 1024, x = 700 gives 1, the right one.
                result.SetPixel(x, y, pixel.Alpha < 8 ? average.GetPixel(x * parts / size, y * parts / size).WithAlpha(0) : pixel);
            }

        return result;
    }
}
