using System.Diagnostics.CodeAnalysis;

namespace SrpEngine;

/// <summary>Rearranges a 256 × 16 colour lookup strip so that a shader needs one tap. The values stay sRGB-encoded.</summary>
internal static class LutConversion
{
    private const int Size = 16;
    private const int StripWidth = Size * Size;

    public static bool TryRead(Texture2D strip, [NotNullWhen(true)] out Color[]? texels)
    {
        texels = (strip.Width, strip.Height) == (StripWidth, Size) ? strip.ReadPixels() : null;
        if (texels is null)
            Log.Warning($"The lookup texture '{strip.Name}' has to be {StripWidth} × {Size} texels.");
        return texels is not null;
    }

    /// <summary>16 × 16 tiles, with 16 steps of blue from each slice of the strip to the next.</summary>
    public static Texture2D To2D(Color[] strip)
    {
        var texture = new Texture2D(StripWidth, StripWidth, linear: true) { WrapMode = TextureWrapMode.Clamp };
        for (var y = 0; y < StripWidth; y++)
        {
            var (slice, green) = Math.DivRem(y, Size);
            for (var x = 0; x < StripWidth; x++)
            {
                var (step, red) = Math.DivRem(x, Size);
                var next = At(strip, red, green, Math.Min(slice + 1, Size - 1));
                texture.SetPixel(x, y, Color.Lerp(At(strip, red, green, slice), next, (float)step / Size));
            }
        }
        texture.Apply();
        return texture;
    }

    public static Texture3D To3D(Color[] strip)
    {
        var texels = new Color[Size * Size * Size];
        for (var i = 0; i < texels.Length; i++)
            texels[i] = At(strip, i % Size, i / Size % Size, i / StripWidth);
        var texture = new Texture3D(Size, Size, Size, linear: true) { WrapMode = TextureWrapMode.Clamp };
        texture.SetPixels(texels);
        return texture;
    }

    private static Color At(Color[] strip, int red, int green, int blue) => strip[(Size - 1 - green) * StripWidth + blue * Size + red];
}
