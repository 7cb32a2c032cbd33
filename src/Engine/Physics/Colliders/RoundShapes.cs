using System.Numerics;

namespace Engine;

/// <summary>Tessellates spheres and capsules for what works on triangles: moving bodies and the navigation bake.</summary>
internal static class RoundShapes
{
    private const int Sides = 12;
    private const int RingsPerCap = 3;
    private const int LastRing = 2 * RingsPerCap + 1;

    /// <summary>Those of a sphere, ring by ring from the lower pole. The equator comes twice, once for each cap.</summary>
    private static readonly Vector3[] Vertices = [.. Enumerable.Range(0, (LastRing + 1) * Sides).Select(static index =>
    {
        var ring = index / Sides;
        var (radius, depth) = float.SinCosPi((ring > RingsPerCap ? ring - 1 : ring) / (2f * RingsPerCap));
        var (sin, cos) = float.SinCosPi(2f * (index % Sides) / Sides);
        return new Vector3(cos * radius, -depth, sin * radius);
    })];

    /// <summary>Adds an upright capsule of radius 1 whose caps begin at plus and minus a height; 0 makes a sphere.</summary>
    public static void AddCapsule(float halfHeight, List<Triangle> triangles)
    {
        for (var ring = 0; ring < LastRing; ring++)
        {
            if (ring == RingsPerCap && halfHeight == 0f)
                continue;
            for (var side = 0; side < Sides; side++)
            {
                if (ring > 0)
                    triangles.Add(new Triangle(Vertex(ring, side), Vertex(ring + 1, side), Vertex(ring, side + 1)));
                if (ring + 1 < LastRing)
                    triangles.Add(new Triangle(Vertex(ring, side + 1), Vertex(ring + 1, side), Vertex(ring + 1, side + 1)));
            }
        }

        Vector3 Vertex(int ring, int side) =>
            Vertices[ring * Sides + side % Sides] + Vector3.UnitY * (ring > RingsPerCap ? halfHeight : -halfHeight);
    }
}
