using System.Numerics;

namespace QZPostProcessing;

/// <summary>The colour maths of grading: white balance, lift, gamma and gain, and packed colours.</summary>
public static class QZColorUtilities
{
    private const float D65X = 0.31271f;
    private const float SmallestGamma = 0.001f;

    private static readonly Vector3 D65InLms = new(0.949237f, 1.03542f, 1.08728f);
    private static readonly Vector3 LumaWeights = new(0.2126f, 0.7152f, 0.0722f);

    /// <summary>The y chromaticity of the CIE daylight illuminant with this x.</summary>
    public static float StandardIlluminantY(float x) => 2.87f * x - 3f * x * x - 0.27509508f;

    /// <summary>Converts a chromaticity to cone responses with the CAT02 matrix.</summary>
    public static Vector3 CIExyToLMS(float x, float y)
    {
        var xyz = new Vector3(x / y, 1f, (1f - x - y) / y);
        return new Vector3(
            Vector3.Dot(new Vector3(0.7328f, 0.4296f, -0.1624f), xyz),
            Vector3.Dot(new Vector3(-0.7036f, 1.6975f, 0.0061f), xyz),
            Vector3.Dot(new Vector3(0.0030f, 0.0136f, 0.9834f), xyz));
    }

    /// <summary>The von Kries factors of a white balance; both arguments run from −100 to 100.</summary>
    public static Vector3 ComputeColorBalance(float temperature, float tint)
    {
        var warmth = temperature / 60f;
        var x = D65X - warmth * (warmth < 0f ? 0.1f : 0.05f);
        var y = StandardIlluminantY(x) + tint / 60f * 0.05f;
        return D65InLms / CIExyToLMS(x, y);
    }

    /// <summary>A colour wheel's value without its luma, plus the offset in w.</summary>
    public static Vector3 ColorToLift(Vector4 color) => color.AsVector3() + new Vector3(color.W - Vector3.Dot(color.AsVector3(), LumaWeights));

    public static Vector3 ColorToGain(Vector4 color) => ColorToLift(color) + Vector3.One;

    public static Vector3 ColorToInverseGamma(Vector4 color) => Vector3.One / Vector3.Max(ColorToGain(color), new Vector3(SmallestGamma));

    /// <summary>Packs a colour as 0xAARRGGBB.</summary>
    public static uint ToHex(Color color) => ToByte(color.A) << 24 | ToByte(color.R) << 16 | ToByte(color.G) << 8 | ToByte(color.B);

    public static Color ToRGBA(uint hex) => new Color32((byte)(hex >> 16), (byte)(hex >> 8), (byte)hex, (byte)(hex >> 24)).ToColor();

    private static uint ToByte(float channel) => (uint)(Maths.Clamp01(channel) * byte.MaxValue);
}
