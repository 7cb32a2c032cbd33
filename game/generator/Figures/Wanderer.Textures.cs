using static Generator.Paint;

namespace Generator;

// The painted textures. Each painter gets u around the limb, with the front at 0.5, and v along it.
public static partial class Wanderer
{
    private static readonly Color Gold = Hex(0xd9ad55), Ink = Hex(0x1d1a22), Complexion = Hex(0xf3cfb0), Linen = Hex(0xf4efe2);

    public static void PaintOutfit(string path, Color cloth, Color trim, Color sash) => Band.Paint(path, 256, 64 * BodyBands,
        (u, v) => Collar(u, v, Folds(cloth, u, 9f, 0.03f), trim),
        (u, v) => Hem(u, v, Folds(cloth.Blend(trim, 0.55f * Ramp(0.75f, 0.1f, v)), u, 14f, 0.1f * (1f - 0.6f * v)), trim, 0.15f)
            .Blend(sash, Stripe(u - 0.5f, 0.022f) * Ramp(0.33f, 0.35f, v)),
        (u, v) => Hem(u, v - 0.15f, Folds(cloth, u, 5f, 0.06f), trim, 0.15f).Lit(0.25f + 0.75f * Ramp(0f, 0.13f, v)),
        (u, v) => Ink.Lit(1.5f).Blend(Gold, Stripe(v - 0.33f, 0.025f)).Blend(Folds(Linen.Lit(0.85f), u, 6f, 0.06f), Ramp(0.37f, 0.39f, v)),
        (_, _) => Complexion,
        (u, v) => sash.Blend(Gold, MathF.Max(Stripe(MathF.Abs(v - 0.5f) - 0.4f, 0.05f), Spot(u - 0.5f, v - 0.5f, 0.032f, 0.3f))),
        (_, v) => Ink.Lit(1.5f).Blend(Gold, MathF.Max(Stripe(v - 0.44f, 0.1f), Ramp(0.8f, 0.84f, v))));

    public static void PaintHair(string path) => Band.Paint(path, 128, 192,
        (u, v) => Folds(Hex(0x2a2230).Blend(Hex(0x51486a), 0.6f * Ramp(0.14f, 0f, MathF.Abs(v - 0.62f))), u, 30f, 0.16f),
        (_, v) => Hex(0xb8322c).Blend(Gold, Stripe(v - 0.5f, 0.12f)),
        (u, v) => Folds(Hex(0xcfab68), u, 40f, 0.1f).Lit(1f + 0.06f * MathF.Sin(v * 70f)).Blend(Hex(0x6b4526), Stripe(v - 0.42f, 0.11f)));

    public static void PaintFace(string path) => Band.Paint(path, 512, 256, FaceColor);

    public static Color FaceColor(float u, float v)
    {
        var (x, y) = OnFace(u, v);
        var color = Complexion.Blend(Hex(0xee9a8a), 0.45f * Ramp(0.032f, 0f, float.Hypot(x - 0.07f, (y - 0.088f) * 1.5f)));
        color = color.Blend(Hex(0xc9604f), Spot(x, y - 0.05f - 14f * x * x, 0.019f, 0.004f)).Blend(Hex(0xd9a184), Spot(x, y - 0.08f, 0.008f, 0.0025f));
        color = color.Blend(Ink, Spot(x - 0.056f, y - 0.171f + 8f * (x - 0.06f) * (x - 0.06f), 0.026f, 0.003f));

        var (eyeX, eyeY) = (x - 0.053f, y - 0.13f - 0.12f * (x - 0.053f));
        var eyeball = Linen.Blend(Hex(0x5a3420), Spot(eyeX + 0.002f, eyeY, 0.013f, 0.016f)).Blend(Ink, Spot(eyeX + 0.002f, eyeY - 0.001f, 0.0075f, 0.01f))
            .Blend(Color.White, Spot(eyeX + (u < 0.5f ? -0.002f : 0.006f), eyeY - 0.006f, 0.0035f, 0.0035f));
        return color.Blend(Ink, Spot(eyeX - 0.002f, eyeY - 0.004f, 0.026f, 0.0155f)).Blend(eyeball, Spot(eyeX, eyeY, 0.022f, 0.0145f));
    }

    /// <summary>The mask that the face shader tints with the colour of the lips.</summary>
    public static void PaintLips(string path) => Band.Paint(path, 512, 256, (u, v) =>
    {
        var (x, y) = OnFace(u, v);
        var upperLip = Spot(x - 0.005f, y - 0.053f, 0.011f, 0.004f);
        return Color.Black.Blend(Color.White, MathF.Max(upperLip, Spot(x, y - 0.0485f - 10f * x * x, 0.017f, 0.0055f)));
    });

    /// <summary>Metres on the face: from its middle line, and above the chin.</summary>
    private static (float X, float Y) OnFace(float u, float v) => (MathF.Abs(u - 0.5f) * 0.75f, v * (CrownHeight - ChinHeight));

    /// <summary>The crossed collar: one lapel runs on over the other, down to the sash.</summary>
    private static Color Collar(float u, float v, Color cloth, Color trim)
    {
        var opening = 0.13f * (v - 0.42f) + 0.9f * MathF.Pow(MathF.Max(v - 0.66f, 0f), 1.5f);
        var inside = opening - MathF.Abs(u - 0.5f);
        var lapel = MathF.Max(Stripe(u - 0.5f - opening, 0.026f), v > 0.42f ? Stripe(inside, 0.026f) : 0f);
        return cloth.Blend(Linen, Ramp(0f, 0.004f, inside)).Blend(trim, MathF.Max(lapel, Ramp(0.84f, 0.86f, v) * Ramp(0f, -0.004f, inside)));
    }

    public static Color Hem(float u, float v, Color cloth, Color trim, float width) => cloth.Blend(trim, Ramp(width + 0.01f, width - 0.01f, v))
        .Blend(Gold, MathF.Max(Stripe(v - width, 0.012f), Stripe(v - width * (0.5f + 0.22f * MathF.Sin(u * MathF.Tau * 14f)), 0.011f)));

    public static Color Folds(Color cloth, float u, float count, float depth) =>
        cloth.Lit(1f - depth + depth * MathF.Sin(MathF.Tau * count * u + 1.5f * MathF.Sin(MathF.Tau * 3f * u)));

    private static float Stripe(float distance, float halfWidth) => Ramp(halfWidth * 1.2f, halfWidth * 0.8f, MathF.Abs(distance));

    private static float Spot(float x, float y, float radiusX, float radiusY) => Ramp(1.1f, 0.9f, float.Hypot(x / radiusX, y / radiusY));
}
