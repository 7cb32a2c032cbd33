using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A ground surface over a grid of heights. Each cell is two triangles, cut from the corner with the lowest coordinates to
/// the one with the highest, as the patches of a terrain are.
/// </summary>
public sealed partial class HeightField
{
    private readonly float[] heights;
    private readonly int countX, countZ;
    private readonly float cellX, cellZ;
    private readonly Vector3 min, max;

    /// <param name="size">Width, height and length in world units.</param>
    /// <param name="fractions">The heights as fractions of the valid height, by [z, x]. They are copied.</param>
    public HeightField(Vector3 size, float[,] fractions)
    {
        Size = size;
        countZ = fractions.GetLength(0);
        countX = fractions.GetLength(1);
        if (countX < 2 || countZ < 2)
            throw new ArgumentException($"A height field needs two heights along each side, not {countX} × {countZ}.");
        cellX = size.X / (countX - 1);
        cellZ = size.Z / (countZ - 1);
        heights = new float[countX * countZ];
        var (lowest, highest) = (float.PositiveInfinity, float.NegativeInfinity);
        var source = MemoryMarshal.CreateReadOnlySpan(ref fractions[0, 0], heights.Length);
        for (var i = 0; i < heights.Length; i++)
        {
            var height = source[i] * size.Y;
            heights[i] = height;
            lowest = height < lowest ? height : lowest;
            highest = height > highest ? height : highest;
        }
        min = new Vector3(0f, lowest, 0f);
        max = new Vector3(cellX * (countX - 1), highest, cellZ * (countZ - 1));
    }

    public Vector3 Size { get; }

    /// <summary>From the corner at zero.</summary>
    internal Bounds Bounds => Bounds.FromMinMax(min, max);

    /// <summary>Adds the triangles of all cells that this box touches.</summary>
    internal void Collect(in Bounds area, List<Triangle> found)
    {
        var (low, high) = (area.Min, area.Max);
        if (low.Y > max.Y || high.Y < min.Y)
            return;
        var lastX = Math.Min((int)(high.X / cellX), countX - 2);
        var lastZ = Math.Min((int)(high.Z / cellZ), countZ - 2);
        for (var z = Math.Max((int)(low.Z / cellZ), 0); z <= lastZ; z++)
        {
            for (var x = Math.Max((int)(low.X / cellX), 0); x <= lastX; x++)
            {
                var (near, far) = Cell(x, z);
                found.Add(near);
                found.Add(far);
            }
        }
    }

    private (Triangle Near, Triangle Far) Cell(int x, int z)
    {
        var corner = Corner(x, z);
        var opposite = Corner(x + 1, z + 1);
        return (new Triangle(corner, opposite, Corner(x + 1, z)), new Triangle(corner, Corner(x, z + 1), opposite));
    }

    private Vector3 Corner(int x, int z) => new(x * cellX, heights[z * countX + x], z * cellZ);
}
