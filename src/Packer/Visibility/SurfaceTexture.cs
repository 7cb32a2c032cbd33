using System.Numerics;

namespace Packer;

/// <summary>A texture as a material lays it over a surface.</summary>
/// <param name="image">The texels; null if they aren't known.</param>
/// <param name="scaleOffset">The material's scale and offset of the texture coordinates.</param>
internal sealed class SurfaceTexture(ImageData? image, Vector4 scaleOffset)
{
    /// <summary>How far a channel may be from an even course, of 255.</summary>
    private const float CourseTolerance = 16f;

    private const int Samples = 16;

    /// <summary>How far a channel of a block may be from the mean of all, of 255. Wood and plaster reach 36, painted models begin at 50.</summary>
    private const float BlockTolerance = 40f;

    private const int BlocksPerSide = 8;
    private const int SamplesPerBlockSide = 16;

    private readonly Lazy<bool> isUniform = new(() => image is not null && IsUniformOver(image));

    /// <summary>Whether it looks the same everywhere from afar, as a material such as wood does.</summary>
    public bool IsUniform => isUniform.Value;

    /// <summary>How often the texture would fit into the texture coordinates of a triangle.</summary>
    public float AreaOf(Vector2 a, Vector2 b, Vector2 c)
    {
        var (first, second) = (b - a, c - a);
        return MathF.Abs((first.X * second.Y - first.Y * second.X) * scaleOffset.X * scaleOffset.Y) / 2f;
    }

    /// <summary>Whether the colours run evenly from one point to another, as they do within a colour of a palette.</summary>
    public bool IsEven(Vector2 from, Vector2 to)
    {
        if (image is null || from.IsNear(to))
            return from.IsNear(to);
        (from, to) = (ToTexels(from), ToTexels(to));
        var (first, last) = (ColorAt(image, from), ColorAt(image, to));
        for (var i = 1; i < Samples; i++)
        {
            var fraction = (float)i / Samples;
            if (!AreNear(ColorAt(image, Vector2.Lerp(from, to, fraction)), Vector4.Lerp(first, last, fraction), CourseTolerance))
                return false;
        }
        return true;
    }

    /// <summary>Whether the colours run evenly over a triangle.</summary>
    public bool IsEven(Vector2 a, Vector2 b, Vector2 c) =>
        IsEven(a, b) && IsEven(b, c) && IsEven(c, a) && IsEven(a, (b + c) / 2f) && IsEven(b, (c + a) / 2f) && IsEven(c, (a + b) / 2f);

    private static bool IsUniformOver(ImageData image)
    {
        const int samplesPerSide = BlocksPerSide * SamplesPerBlockSide;
        var blocks = new Vector4[BlocksPerSide * BlocksPerSide];
        for (var y = 0; y < samplesPerSide; y++)
        {
            for (var x = 0; x < samplesPerSide; x++)
            {
                var texel = new Vector2((x + 0.5f) * image.Width, (y + 0.5f) * image.Height) / samplesPerSide;
                blocks[y / SamplesPerBlockSide * BlocksPerSide + x / SamplesPerBlockSide] += ColorAt(image, texel) / (SamplesPerBlockSide * SamplesPerBlockSide);
            }
        }
        var mean = blocks.Aggregate(Vector4.Add) / blocks.Length;
        return Array.TrueForAll(blocks, block => AreNear(block, mean, BlockTolerance));
    }

    private static bool AreNear(Vector4 a, Vector4 b, float tolerance)
    {
        var difference = Vector4.Abs(a - b);
        return MathF.Max(MathF.Max(difference.X, difference.Y), MathF.Max(difference.Z, difference.W)) <= tolerance;
    }

    private static Vector4 ColorAt(ImageData image, Vector2 texel)
    {
        var start = 4 * (Wrap(texel.Y, image.Height) * image.Width + Wrap(texel.X, image.Width));
        return new Vector4(image.Rgba[start], image.Rgba[start + 1], image.Rgba[start + 2], image.Rgba[start + 3]);
    }

    private static int Wrap(float texel, int size) => Math.Clamp((int)(texel - MathF.Floor(texel / size) * size), 0, size - 1);

    private Vector2 ToTexels(Vector2 uv) =>
        new((uv.X * scaleOffset.X + scaleOffset.Z) * image!.Width, (uv.Y * scaleOffset.Y + scaleOffset.W) * image.Height);
}
