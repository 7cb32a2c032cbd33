using System.Numerics;

namespace Engine;

/// <summary>
/// Second-order spherical harmonics: nine coefficients for each of red, green and blue, in the order
/// 1, y, z, x, xy, yz, zz, xz, xx − yy.
/// </summary>
public struct SphericalHarmonics
{
    public const int PerChannel = 9;

    /// <summary>The number of vectors that <see cref="Write"/> packs the coefficients into.</summary>
    public const int VectorCount = 7;

    private Coefficients coefficients;

    /// <param name="channel">0 red, 1 green, 2 blue.</param>
    /// <param name="index">From 0 to 8.</param>
    public float this[int channel, int index]
    {
        readonly get => coefficients[channel * PerChannel + index];
        set => coefficients[channel * PerChannel + index] = value;
    }

    /// <summary>Light that varies with height through three linear colours.</summary>
    public static SphericalHarmonics FromGradient(Color up, Color side, Color down)
    {
        var probe = new SphericalHarmonics();
        var (top, middle, bottom) = (up.ToVector(), side.ToVector(), down.ToVector());
        for (var channel = 0; channel < 3; channel++)
        {
            // The quadratic in y through the three colours; y² is (1 − zz − (xx − yy)) / 2 on the unit sphere.
            var curvature = (top[channel] + bottom[channel]) * 0.5f - middle[channel];
            probe[channel, 0] = middle[channel] + curvature / 3f;
            probe[channel, 1] = (top[channel] - bottom[channel]) * 0.5f;
            probe[channel, 6] = -curvature / 6f;
            probe[channel, 8] = -curvature / 2f;
        }
        return probe;
    }

    /// <summary>Adds the weighted coefficients of another probe, given channel by channel.</summary>
    public void Add(ReadOnlySpan<float> other, float weight)
    {
        for (var i = 0; i < other.Length; i++)
            coefficients[i] += other[i] * weight;
    }

    /// <summary>Writes the seven vectors that shaders work with; see ambient.glsl.</summary>
    public readonly void Write(Span<Vector4> vectors)
    {
        for (var c = 0; c < 3; c++)
        {
            vectors[c] = new Vector4(this[c, 3], this[c, 1], this[c, 2], this[c, 0] - this[c, 6]);
            vectors[3 + c] = new Vector4(this[c, 4], this[c, 5], this[c, 6] * 3f, this[c, 7]);
        }
        vectors[6] = new Vector4(this[0, 8], this[1, 8], this[2, 8], 1f);
    }

    [System.Runtime.CompilerServices.InlineArray(3 * PerChannel)]
    private struct Coefficients
    {
        private float first;
    }
}
