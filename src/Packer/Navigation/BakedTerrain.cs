using System.Numerics;
using SrpEngine.Terrain;

namespace Packer;

/// <summary>The ground of a terrain, which gets its collider in the running game. It has too many triangles to unite them one by one.</summary>
internal sealed record BakedTerrain(SRPTerrain Terrain, int Layer, NavMeshAreaType? AreaType, GroundType? CellType) : BakedCollider(Layer, AreaType, CellType)
{
    /// <summary>Turns the steps of a slanting border of cells into a line, in cells. The corners of such steps are 0.71 off.</summary>
    private const float SimplifyTolerance = 0.75f;

    private readonly Vector3 corner = Terrain.Transform.Position;
    private readonly Vector3 size = Terrain.terrainData!.terrainSize;
    private readonly float[] heights = Terrain.terrainData.heightmap.GetHeights();
    private readonly int last = Terrain.terrainData.heightmap.heightmapResolution - 1;

    public override float Top => corner.Y + heights.Max() * size.Y;

    public override Outline Floor(float maxSlope, float above)
    {
        var steepest = MathF.Tan(maxSlope * Maths.DegreesToRadians) + 1e-4f;
        var cell = new Vector2(size.X, size.Z) / last;
        var runs = new List<Vector2[]>();
        for (var z = 0; z < last; z++)
        {
            for (var x = 0; x < last; x++)
            {
                var first = x;
                while (x < last && SlopeOf(x, z) <= steepest && HeightOf(x, z) > above)
                    x++;
                if (x > first)
                    runs.Add(Rectangle(new Vector2(first, z) * cell, new Vector2(x, z + 1) * cell));
            }
        }
        return Outline.Of(runs).Simplify(SimplifyTolerance * MathF.Max(cell.X, cell.Y));
    }

    public override Outline Solid() => Outline.Of([Rectangle(Vector2.Zero, new Vector2(size.X, size.Z))]);

    /// <summary>The height of a cell's middle.</summary>
    private float HeightOf(int x, int z) => corner.Y + (heights[z * (last + 1) + x] + heights[(z + 1) * (last + 1) + x + 1]) * 0.5f * size.Y;

    /// <summary>The rise of the steeper triangle of a cell. Both share the diagonal from its lowest to its highest coordinates.</summary>
    private float SlopeOf(int x, int z)
    {
        var i = z * (last + 1) + x;
        var (a, b, c, d) = (heights[i], heights[i + 1], heights[i + last + 1], heights[i + last + 2]);
        var scale = new Vector2(size.Y * last) / new Vector2(size.X, size.Z);
        return MathF.Max((new Vector2(b - a, d - b) * scale).Length(), (new Vector2(d - c, c - a) * scale).Length());
    }

    private Vector2[] Rectangle(Vector2 from, Vector2 to)
    {
        var origin = Planar.Flatten(corner);
        return [origin + from, origin + new Vector2(to.X, from.Y), origin + to, origin + new Vector2(from.X, to.Y)];
    }
}
