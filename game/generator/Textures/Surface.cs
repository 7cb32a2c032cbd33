namespace Generator;

/// <summary>A square piece of material that tiles: painted point by point, saved as a colour and a normal map.</summary>
public sealed class Surface
{
    private readonly int size;
    private readonly float metres;
    private readonly Color[] colors;
    private readonly float[] heights;

    /// <param name="size">Pixels along each side.</param>
    /// <param name="metres">Length of each side.</param>
    /// <param name="paint">Gives the surface at a point; both coordinates run from 0 to 1, up and to the right.</param>
    public Surface(int size, float metres, Func<Vector2, Texel> paint)
    {
        this.size = size;
        this.metres = metres;
        colors = new Color[size * size];
        heights = new float[size * size];
        Parallel.For(0, size, y =>
        {
            for (var x = 0; x < size; x++)
                (colors[y * size + x], heights[y * size + x]) = paint(new Vector2(x + 0.5f, y + 0.5f) / size);
        });
    }

    /// <summary>Darkens what lies deeper than its surroundings and lightens worn edges.</summary>
    /// <param name="depth">Metres below the surroundings at which the colour is halved.</param>
    /// <param name="reach">Width of the surroundings in metres.</param>
    public Surface Weather(float depth, float reach)
    {
        var around = Blurred(heights, Math.Max(1, (int)(reach / metres * size / 2f)));
        for (var i = 0; i < colors.Length; i++)
        {
            var light = Math.Clamp(1f + (heights[i] - around[i]) / depth * 0.5f, 0.4f, 1.25f);
            colors[i] = colors[i] * light;
        }

        return this;
    }

    public void SaveColor(string path) => ImageFiles.Save(path, size, size, (x, y) => colors[y * size + x]);

    /// <summary>Saves the slopes as a normal map at half the size: what it shows is softer than the colours.</summary>
    public void SaveNormals(string path)
    {
        var half = size / 2;
        var step = metres / half;
        ImageFiles.Save(path, half, half, (x, y) =>
        {
            var normal = new Vector3(Height(x - 1, y) - Height(x + 1, y), Height(x, y - 1) - Height(x, y + 1), 2f * step).Normalized();
            return new Color(normal.X * 0.5f + 0.5f, normal.Y * 0.5f + 0.5f, normal.Z * 0.5f + 0.5f);
        });

        float Height(int x, int y)
        {
            x = (x + half) % half * 2;
            y = (y + half) % half * 2;
            return (heights[y * size + x] + heights[y * size + x + 1] + heights[(y + 1) * size + x] + heights[(y + 1) * size + x + 1]) / 4f;
        }
    }

    private float[] Blurred(float[] values, int radius)
    {
        var rows = new float[values.Length];
        var result = new float[values.Length];
        // Two passes of a box filter come close enough to a round one.
        Blur(values, rows, 1, size);
        Blur(rows, result, size, 1);
        Blur(result, rows, 1, size);
        Blur(rows, result, size, 1);
        return result;

        void Blur(float[] from, float[] to, int along, int across) => Parallel.For(0, size, line =>
        {
            var start = line * across;
            var sum = 0f;
            for (var i = -radius; i <= radius; i++) sum += from[start + (i + size) % size * along];
            for (var i = 0; i < size; i++)
            {
                to[start + i * along] = sum / (2 * radius + 1);
                sum += from[start + (i + radius + 1) % size * along] - from[start + (i - radius + size) % size * along];
            }
        });
    }
}
