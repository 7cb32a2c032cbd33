/*
 * Evaluates a height formula once for each of 1025 by 1025 grid points and answers later queries
 * from the stored samples. Height blends the four samples around a point, Slope compares nearby
 * heights, and Cover combines slope, noise and the distance to the path. PathX is the shared
 * definition of the path's course: Shape carves the valley along it and Cover paints along it, so
 * a change there moves both.
 */
namespace Generator;

/// <summary>The shape of the hills: a valley that winds north from the gate. Points are metres from the terrain's centre.</summary>
public sealed class Landscape
{
    public const int Resolution = 1025;
    public const float Size = 960f;
    public const float HeightRange = 160f;

    private const float GateHeight = 16f;
    /// <summary>
    /// 1025 samples have 1024 gaps, so a cell is 960 / 1024 = 0.9375 m and the last sample lies
    /// exactly on the far edge.
    /// </summary>
    private const float Cell = Size / (Resolution - 1);

    /// <summary>Heights are stored in steps of two centimetres, which keeps the image small.</summary>
    private const int HeightStep = 8;

    private readonly ushort[] samples = new ushort[Resolution * Resolution];

    /// <summary>
    /// Each z writes its own row of the array, so the parallel loop needs no lock.
    /// </summary>
    public Landscape() => Parallel.For(0, Resolution, z =>
    {
        for (var x = 0; x < Resolution; x++)
        {
            // The limit of 0.999 leaves room for the rounding: it gives at most 65472, whereas a
            // full 1 would round up to 65536 and overflow the ushort.
            var fraction = Math.Clamp(Shape(new Vector2(x, z) * Cell - new Vector2(Size / 2f)) / HeightRange, 0f, 0.999f);
            samples[z * Resolution + x] = (ushort)(MathF.Round(fraction * ushort.MaxValue / HeightStep) * HeightStep);
        }
    });

    /// <summary>Where the middle of the path lies.</summary>
    public static float PathX(float z) => (11f * MathF.Sin(z / 21f) + 20f * MathF.Sin(z / 67f - 2.6f)) * Paint.Ramp(0f, 36f, MathF.Abs(z));

    public static float PathDistance(Vector2 point)
    {
        // The sideways offset overstates the distance where the path runs at an angle. With a
        // slant of 1, 10 m along x are about 7.1 m across the path.
        var slant = PathX(point.Y + 0.5f) - PathX(point.Y - 0.5f);
        return MathF.Abs(point.X - PathX(point.Y)) / MathF.Sqrt(1f + slant * slant);
    }

    /// <summary>Fractal noise whose largest features are about so many metres wide.</summary>
    public static float Patches(Vector2 point, float metres, int octaves, int seed) => Noise.Fractal(point / Size, (int)(Size / metres), octaves, seed);

    public ushort Sample(int x, int z) => samples[Math.Clamp(z, 0, Resolution - 1) * Resolution + Math.Clamp(x, 0, Resolution - 1)];

    public float SampleHeight(int x, int z) => Sample(x, z) * HeightRange / ushort.MaxValue;

    public float Height(Vector2 point)
    {
        var grid = (point + new Vector2(Size / 2f)) / Cell;
        var (x, z) = ((int)grid.X, (int)grid.Y);
        var near = float.Lerp(SampleHeight(x, z), SampleHeight(x + 1, z), grid.X - x);
        var far = float.Lerp(SampleHeight(x, z + 1), SampleHeight(x + 1, z + 1), grid.X - x);
        return float.Lerp(near, far, grid.Y - z);
    }

    /// <summary>
    /// The samples lie two metres apart, hence the division by 2. The result is rise per metre, so
    /// 1 means 45 degrees.
    /// </summary>
    public float Slope(Vector2 point) =>
        new Vector2(Height(point + Vector2.UnitX) - Height(point - Vector2.UnitX), Height(point + Vector2.UnitY) - Height(point - Vector2.UnitY)).Length() / 2f;

    /// <summary>The weights of dry grass, path and rock; meadow takes the rest.</summary>
    public Vector3 Cover(Vector2 point)
    {
        var path = Paint.Ramp(2.3f, 0.7f, PathDistance(point) + 0.5f * Patches(point, 5f, 2, 11));
        // Each layer is scaled by what the earlier ones leave, so path wins over rock and rock
        // over dry grass.
        var rock = Paint.Ramp(0.62f, 0.95f, Slope(point) + 0.25f * Patches(point, 14f, 3, 12)) * (1f - path);
        var dry = Paint.Ramp(-0.35f, 0.75f, Patches(point, 48f, 3, 13)) * (1f - path - rock);
        return new Vector3(dry, path, rock);
    }

    private static float Shape(Vector2 point)
    {
        var aside = MathF.Abs(point.X - PathX(point.Y) * 0.6f);
        var floor = GateHeight - 11f * Paint.Ramp(8f, 75f, point.Y) + 17f * Paint.Ramp(70f, 190f, point.Y) + 12f * Paint.Ramp(-20f, -120f, point.Y);
        var rolling = (9f + 15f * Patches(point, 96f, 3, 1)) * Paint.Ramp(2f, 85f, aside);
        var bumps = 0.9f * Patches(point, 20f, 3, 2) * Paint.Ramp(1.5f, 12f, PathDistance(point));

        // Ridges close the view before the far plane does.
        var remoteness = ((point - new Vector2(0f, 40f)) * new Vector2(1.25f, 1f)).Length();
        // Ridges form where the noise crosses zero. The 0.004 rounds the crest, which peaks at 1 -
        // √0.004, about 0.94.
        var ridges = 1f - MathF.Sqrt(0.004f + MathF.Pow(Patches(point, 160f, 4, 3), 2f));
        var mountains = (6f + 52f * ridges * ridges) * Paint.Ramp(115f, 235f, remoteness) * Paint.Ramp(420f, 270f, remoteness)
            * (0.45f + 0.55f * Paint.Ramp(0f, 110f, aside));

        var height = floor + (rolling + bumps) * (0.25f + 0.75f * Paint.Ramp(420f, 270f, remoteness)) + mountains
            - 0.12f * Paint.Ramp(2f, 0.5f, PathDistance(point));
        return float.Lerp(GateHeight, height, Paint.Ramp(9f, 22f, (point * new Vector2(0.7f, 1f)).Length()));
    }
}
