using System.Numerics;

namespace Brennik;

/// <summary>Draws a decorative frame around a photo as a nine-slice: corners are copied, edges stretched.</summary>
public static class PhotoTool
{
    private const int MinFrameSize = 200;
    private const int Corner = 100;

    /// <summary>How far the frame reaches beyond the photo on each side.</summary>
    private const int Border = 10;

    /// <returns>A new texture; the source itself if there is no frame or a too small one.</returns>
    public static Texture2D PhotoAddFrame(Texture2D source, Texture2D? frame)
    {
        if (frame == null || frame.Width < MinFrameSize || frame.Height < MinFrameSize)
            return source;
        var (w, h, fw, fh) = (source.Width, source.Height, frame.Width, frame.Height);
        var target = new Texture2D(w + 2 * Border, h + 2 * Border);
        target.SetPixels(Border, Border, w, h, source.GetPixels());

        // Where the frame's right and upper parts begin in the new texture.
        var (right, top) = (w + 2 * Border - Corner, h + 2 * Border - Corner);
        for (var i = 0; i < Corner; i++)
        {
            for (var j = 0; j < Corner; j++)
                Blend(i, j, frame.GetPixel(i, j));
        }
        for (var i = 0; i < Corner; i++)
        {
            for (var j = 0; j < Corner; j++)
                Blend(right + i, j, frame.GetPixel(fw - Corner + i, j));
        }
        for (var i = 0; i < Corner; i++)
        {
            for (var j = 0; j < Corner; j++)
                Blend(right + i, top + j, frame.GetPixel(fw - Corner + i, fh - Corner + j));
        }
        for (var i = 0; i < Corner; i++)
        {
            for (var j = 0; j < Corner; j++)
                Blend(i, top + j, frame.GetPixel(i, fh - Corner + j));
        }
        for (var y = Corner; y < top; y++)
        {
            for (var i = 0; i < Corner; i++)
            {
                Blend(i, y, frame.GetPixel(i, Corner + 1));
                Blend(right + i, y, frame.GetPixel(fw - Corner + i, Corner + 1));
            }
        }
        for (var x = Corner; x < right; x++)
        {
            for (var j = 0; j < Corner; j++)
            {
                Blend(x, j, frame.GetPixel(Corner + 1, j));
                Blend(x, top + j, frame.GetPixel(Corner + 1, fh - Corner + j));
            }
        }
        target.Apply();
        return target;

        void Blend(int x, int y, Color c)
        {
            var old = target.GetPixel(x, y).ToVector();
            target.SetPixel(x, y, Color.From(Vector4.Lerp(old, c.ToVector(), c.A)));
        }
    }

    /// <summary>Captions are not supported; returns the texture unchanged.</summary>
    public static Texture2D PhotoAddText(Texture2D source, string text) => source;
}
