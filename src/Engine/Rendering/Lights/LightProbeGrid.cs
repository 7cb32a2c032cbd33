using System.Numerics;

namespace Engine;

/// <summary>Light probes at the points of a regular grid. Inside its box they replace the ambient light, interpolated trilinearly.</summary>
public sealed class LightProbeGrid : Behaviour
{
    private const int ValuesPerProbe = 3 * SphericalHarmonics.PerChannel;

    private static readonly List<LightProbeGrid> Running = [];

    /// <summary>The size of the axis-aligned box, which is centred on the object. The outermost probes lie on its faces.</summary>
    public Vector3 Size = new(10f);

    public int CountX = 2;
    public int CountY = 2;
    public int CountZ = 2;

    /// <summary>Nine coefficients each for red, green and blue per probe; x varies fastest, then y.</summary>
    public float[] Coefficients = [];

    public static bool Any => Running.Count > 0;

    /// <summary>Counts the grids that have come and gone.</summary>
    public static int Version { get; private set; }

    private Bounds Bounds => new(Transform.Position, Size * 0.5f);

    private bool IsComplete => Math.Min(CountX, Math.Min(CountY, CountZ)) > 0 && Coefficients.Length == (double)CountX * CountY * CountZ * ValuesPerProbe;

    /// <summary>The first grid that contains a position, or null.</summary>
    internal static LightProbeGrid? Containing(Vector3 position)
    {
        foreach (var grid in Running)
        {
            if (grid.Bounds.Contains(position) && grid.IsComplete)
                return grid;
        }
        return null;
    }

    internal SphericalHarmonics Sample(Vector3 position)
    {
        var last = new Vector3(CountX - 1, CountY - 1, CountZ - 1);
        var cell = Vector3.Clamp((position - Bounds.Min) / Vector3.Max(Size, new Vector3(float.Epsilon)), Vector3.Zero, Vector3.One) * last;
        var low = Vector3.Truncate(cell);
        var probe = new SphericalHarmonics();
        for (var corner = 0; corner < 8; corner++)
        {
            var point = low + new Vector3(corner & 1, corner >> 1 & 1, corner >> 2);
            var weights = Vector3.One - Vector3.Abs(point - cell);
            point = Vector3.Min(point, last);
            var index = ((int)point.Z * CountY + (int)point.Y) * CountX + (int)point.X;
            probe.Add(Coefficients.AsSpan(index * ValuesPerProbe, ValuesPerProbe), weights.X * weights.Y * weights.Z);
        }
        return probe;
    }

    protected override void OnEnable()
    {
        if (Coefficients.Length > 0 && !IsComplete)
            Log.Error($"The light probe grid '{Name}' is ignored: it needs {ValuesPerProbe} coefficients for each of its {CountX} x {CountY} x {CountZ} probes.");
        Running.Add(this);
        Version++;
    }

    protected override void OnDisable()
    {
        Running.Remove(this);
        Version++;
    }
}
