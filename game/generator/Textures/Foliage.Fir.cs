using SkiaSharp;

namespace Generator;

// One side of a fir's tier: a triangle with its top in the middle, whose branches hang over the lower edge.
public static partial class Foliage
{
    private const int FirSize = 256;

    public static SKBitmap PaintFir()
    {
        var bitmap = new SKBitmap(new SKImageInfo(FirSize, FirSize, SKColorType.Rgba8888, SKAlphaType.Premul));
        var random = new Random(9);
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            canvas.Translate(FirSize / 2f, 0f);
            // Later branches lie on top and catch more light.
            for (var branch = 0; branch < 34; branch++)
            {
                var light = branch / 34f;
                var aside = (random.NextSingle() * 2f - 1f) * 0.5f;
                var reach = (0.5f + 0.48f * random.NextSingle()) * FirSize;
                Branch(canvas, new SKPoint(aside * reach, reach), light, random);
            }
        }
        return FillGaps(bitmap, 1);
    }

    /// <summary>A twig from the trunk to its tip, with needles that hang to both sides.</summary>
    private static void Branch(SKCanvas canvas, SKPoint tip, float light, Random random)
    {
        const int needles = 60;
        for (var i = 0; i < needles; i++)
        {
            var along = 0.15f + 0.85f * i / needles;
            var length = FirSize * (0.11f - 0.075f * along) * (0.7f + 0.6f * random.NextSingle());
            var side = i % 2 == 0 ? -1f : 1f;
            using var needle = new SKPaint
            {
                Color = Between(0xFF16281C, 0xFF6F9450, light * (0.25f + 0.75f * along) * (0.75f + 0.25f * random.NextSingle())),
                IsAntialias = true,
                StrokeWidth = 3.2f,
                IsStroke = true,
                StrokeCap = SKStrokeCap.Round,
            };
            var from = new SKPoint(tip.X * along, tip.Y * along);
            canvas.DrawLine(from, new SKPoint(from.X + side * length * 0.8f, MathF.Min(from.Y + length, FirSize - 2f)), needle);
        }
    }
}
