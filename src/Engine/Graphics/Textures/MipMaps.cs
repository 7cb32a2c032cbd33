namespace Engine;

/// <summary>Generates mip chains on the CPU, so that worker threads can do it while assets load.</summary>
internal static class MipMaps
{
    // Linear values are quantised to 1/4096, which is fine enough for the darkest sRGB values.
    private const int LinearSteps = 4096;

    private static readonly ushort[] SrgbToLinear = [.. Enumerable.Range(0, 256).Select(static value => (ushort)MathF.Round(Color.ToLinear(value / 255f) * (LinearSteps - 1)))];
    private static readonly byte[] LinearToSrgb = [.. Enumerable.Range(0, LinearSteps).Select(static linear => (byte)MathF.Round(Color.ToSrgb(linear / (LinearSteps - 1f)) * 255f))];

    /// <summary>The full mip chain of an image, box filtered, starting with the image itself.</summary>
    /// <param name="image">The source image.</param>
    /// <param name="linear">False for sRGB colours, which are averaged in linear space.</param>
    public static ImageData[] Generate(ImageData image, bool linear)
    {
        var levels = new List<ImageData> { image };
        while (levels[^1].Width > 1 || levels[^1].Height > 1)
            levels.Add(Downsample(levels[^1], linear));
        return [.. levels];
    }

    private static ImageData Downsample(ImageData image, bool linear)
    {
        var half = new ImageData(Math.Max(image.Width / 2, 1), Math.Max(image.Height / 2, 1), []);
        var texels = new byte[half.Width * half.Height * 4];
        var right = image.Width > 1 ? 4 : 0;
        var up = image.Height > 1 ? image.Width * 4 : 0;
        for (var y = 0; y < half.Height; y++)
        {
            var source = image.Rgba.AsSpan(y * 2 * image.Width * 4);
            var target = texels.AsSpan(y * half.Width * 4, half.Width * 4);
            for (var i = 0; i < target.Length; i += 4)
            {
                var block = source.Slice(i * 2, right + up + 4);
                for (var channel = 0; channel < 3; channel++)
                {
                    target[i + channel] = linear
                        ? Mean(block[channel], block[channel + right], block[channel + up], block[channel + up + right])
                        : LinearToSrgb[(SrgbToLinear[block[channel]] + SrgbToLinear[block[channel + right]] + SrgbToLinear[block[channel + up]] + SrgbToLinear[block[channel + up + right]] + 2) >> 2];
                }
                target[i + 3] = Mean(block[3], block[3 + right], block[3 + up], block[3 + up + right]);
            }
        }
        return half with { Rgba = texels };
    }

    private static byte Mean(int a, int b, int c, int d) => (byte)((a + b + c + d + 2) >> 2);
}
