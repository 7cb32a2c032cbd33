using System.Numerics;
using System.Runtime.InteropServices;

namespace Brennik;

/// <summary>An erasable copy of a texture that counts its erased pixels.</summary>
internal sealed class ScratchSurface
{
    private readonly Color32[] original;
    private readonly Color32[] pixels;
    private int erasedCount;

    /// <param name="source">A readable texture.</param>
    public ScratchSurface(Texture2D source)
    {
        original = MemoryMarshal.Cast<byte, Color32>(source.ToImage().Rgba).ToArray();
        pixels = new Color32[original.Length];
        Texture = new Texture2D(source.Width, source.Height, linear: source.IsLinear) { WrapMode = source.WrapMode, FilterMode = source.FilterMode };
        Restore();
    }

    public Texture2D Texture { get; }

    public float ErasedFraction => (float)erasedCount / pixels.Length;

    public void Restore()
    {
        original.CopyTo(pixels, 0);
        erasedCount = 0;
        Upload();
    }

    /// <summary>Erases a disc, unless its centre is off the texture. The change shows after <see cref="Upload"/>.</summary>
    /// <param name="point">In pixels from the texture's centre.</param>
    /// <param name="radius">In pixels.</param>
    /// <param name="paint">The colour of erased pixels; null only makes them transparent.</param>
    public void ErasePoint(Vector2 point, int radius, Color32? paint)
    {
        var (width, height) = (Texture.Width, Texture.Height);
        var (centerX, centerY) = (Maths.ToInt(point.X) + width / 2, Maths.ToInt(point.Y) + height / 2);
        if ((uint)centerX >= (uint)width || (uint)centerY >= (uint)height)
            return;
        for (var y = Math.Max(centerY - radius, 0); y <= Math.Min(centerY + radius, height - 1); y++)
        {
            var reach = (int)Math.Sqrt(radius * radius - (y - centerY) * (y - centerY));
            for (var x = Math.Max(centerX - reach, 0); x <= Math.Min(centerX + reach, width - 1); x++)
            {
                ref var pixel = ref pixels[y * width + x];
                var erased = paint ?? pixel with { A = 0 };
                if (pixel == erased)
                    continue;
                pixel = erased;
                erasedCount++;
            }
        }
    }

    public void Upload()
    {
        Texture.SetPixels32(pixels);
        Texture.Apply();
    }
}
