using System.Numerics;

namespace Engine;

/// <summary>
/// Second-order spherical harmonics: nine coefficients for each of red, green and blue, in the order
/// 1, y, z, x, xy, yz, zz, xz, xx − yy.
/// </summary>
public struct SphericalHarmonics
{
    private const int PerChannel = 9;

    private Coefficients coefficients;

    /// <param name="channel">0 red, 1 green, 2 blue.</param>
    /// <param name="index">From 0 to 8.</param>
    public float this[int channel, int index]
    {
        readonly get => coefficients[channel * PerChannel + index];
        set => coefficients[channel * PerChannel + index] = value;
    }

    /// <summary>Adds constant light from all directions.</summary>
    public void AddAmbient(Color light)
    {
        this[0, 0] += light.R;
        this[1, 0] += light.G;
        this[2, 0] += light.B;
    }

    /// <summary>Writes the seven vectors that shaders work with; see lighting.glsl.</summary>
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
