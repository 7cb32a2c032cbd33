namespace Brennik;

/// <summary>Makes small square textures for displays and cursors. The bottom row is row 0.</summary>
public static class TextureMaker
{
    public static Texture2D Monochromatic(Color color) => Make(1, FilterMode.Point, (_, _) => color);

    public static Texture2D Gray(float gray) => Monochromatic(new Color(gray, gray, gray));

    public static Texture2D Monochromatic(int size, Color color) => Make(size, FilterMode.Bilinear, (_, _) => color);

    public static Texture2D Gray(int size, float gray) => Monochromatic(size, new Color(gray, gray, gray));

    public static Texture2D Dot(int size, Color fg, Color bg)
    {
        var half = size / 2;
        return Draw(size, fg, bg, (x, y) => (x - half) * (x - half) + (y - half) * (y - half) < half * half);
    }

    public static Texture2D CornerTopLeft(int size, Color fg, Color bg) => Draw(size, fg, bg, (x, y) => x < size / 2 && y > size / 2);

    public static Texture2D CornerTopRight(int size, Color fg, Color bg) => Draw(size, fg, bg, (x, y) => x > size / 2 && y > size / 2);

    public static Texture2D CornerBottomLeft(int size, Color fg, Color bg) => Draw(size, fg, bg, (x, y) => x < size / 2 && y < size / 2);

    public static Texture2D CornerBottomRight(int size, Color fg, Color bg) => Draw(size, fg, bg, (x, y) => x > size / 2 && y < size / 2);

    public static Texture2D Cross(int size, int thickness, Color fg, Color bg) =>
        Draw(size, fg, bg, (x, y) => Math.Abs(x - y) <= thickness || Math.Abs(x + y - size) <= thickness);

    private static Texture2D Draw(int size, Color fg, Color bg, Func<int, int, bool> isForeground) =>
        Make(size, FilterMode.Bilinear, (x, y) => isForeground(x, y) ? fg : bg);

    private static Texture2D Make(int size, FilterMode filter, Func<int, int, Color> color)
    {
        var texture = new Texture2D(size, size, TextureFormat.ARGB32) { WrapMode = TextureWrapMode.Clamp, FilterMode = filter };
        for (var y = 0; y < size; y++)
        {
            for (var x = 0; x < size; x++)
                texture.SetPixel(x, y, color(x, y));
        }
        texture.Apply();
        return texture;
    }
}
