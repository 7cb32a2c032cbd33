namespace Generator;

/// <summary>Noise over the unit square that repeats at its edges, so textures made from it tile.</summary>
public static class Noise
{
    /// <summary>Smooth noise, -1 to 1, with this many cells along each side.</summary>
    public static float Smooth(Vector2 at, int cells, int seed) => Smooth(at, cells, cells, seed);

    public static float Smooth(Vector2 at, int columns, int rows, int seed)
    {
        var x = at.X * columns;
        var y = at.Y * rows;
        var left = (int)MathF.Floor(x);
        var bottom = (int)MathF.Floor(y);
        x -= left;
        y -= bottom;
        var low = Mix(Slope(left, bottom, x, y), Slope(left + 1, bottom, x - 1f, y), Ease(x));
        var high = Mix(Slope(left, bottom + 1, x, y - 1f), Slope(left + 1, bottom + 1, x - 1f, y - 1f), Ease(x));
        return Mix(low, high, Ease(y)) * 1.5f;

        float Slope(int column, int row, float dx, float dy)
        {
            var (sin, cos) = MathF.SinCos(Random(Wrap(column, columns), Wrap(row, rows), seed) * MathF.Tau);
            return dx * cos + dy * sin;
        }
    }

    /// <summary>Fractal Brownian motion: octaves of smooth noise, each half as strong and twice as fine as the one before.</summary>
    public static float Fractal(Vector2 at, int cells, int octaves, int seed) => Fractal(at, cells, cells, octaves, seed);

    public static float Fractal(Vector2 at, int columns, int rows, int octaves, int seed)
    {
        var sum = 0f;
        for (var octave = 0; octave < octaves; octave++)
            sum += Smooth(at, columns << octave, rows << octave, seed + octave * 101) / (1 << octave);
        return sum;
    }

    /// <summary>Cellular (Worley) noise. The cell that the point lies in: a number for it from 0 to 1, and how far its border is, in cells.</summary>
    public static (float Id, float Border) Cell(Vector2 at, int cells, int seed)
    {
        at *= cells;
        var column = (int)MathF.Floor(at.X);
        var row = (int)MathF.Floor(at.Y);
        var nearest = Vector2.Zero;
        var best = float.MaxValue;
        var id = 0f;
        for (var y = row - 1; y <= row + 1; y++)
            for (var x = column - 1; x <= column + 1; x++)
            {
                var away = Seed(x, y) - at;
                if (away.LengthSquared() >= best) continue;
                best = away.LengthSquared();
                nearest = away;
                id = Random(Wrap(x, cells), Wrap(y, cells), seed + 2);
            }

        var border = 1f;
        for (var y = row - 2; y <= row + 2; y++)
            for (var x = column - 2; x <= column + 2; x++)
            {
                var away = Seed(x, y) - at;
                if (Vector2.DistanceSquared(away, nearest) < 1e-6f) continue;
                border = MathF.Min(border, Vector2.Dot((away + nearest) * 0.5f, (away - nearest).Normalized()));
            }

        return (id, border);

        Vector2 Seed(int x, int y) => new(
            x + 0.1f + 0.8f * Random(Wrap(x, cells), Wrap(y, cells), seed),
            y + 0.1f + 0.8f * Random(Wrap(x, cells), Wrap(y, cells), seed + 1));
    }

    /// <summary>The same number from 0 to 1 for the same arguments.</summary>
    public static float Random(int x, int y, int seed)
    {
        var hash = (uint)x * 0x9E3779B1u ^ (uint)y * 0x85EBCA77u ^ (uint)seed * 0xC2B2AE3Du;
        hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
        hash = (hash ^ hash >> 12) * 0x297A2D39u;
        return (hash ^ hash >> 15) / (float)uint.MaxValue;
    }

    private static int Wrap(int value, int count) => (value % count + count) % count;

    private static float Ease(float t) => t * t * t * (t * (t * 6f - 15f) + 10f);

    private static float Mix(float from, float to, float fraction) => from + (to - from) * fraction;
}
