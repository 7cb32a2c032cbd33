using System.Numerics;

namespace Engine;

/// <summary>Tessellates spheres and capsules for what works on triangles: moving bodies and the navigation bake.</summary>
internal static class RoundShapes
{
    private const int Sides = 12;
    private const int RingsPerCap = 3;

    /// <summary>Adds an upright capsule of radius 1 whose caps begin at plus and minus a height; 0 makes a sphere.</summary>
    public static void AddCapsule(float halfHeight, List<Triangle> triangles)
    {
        const int lastRing = 2 * RingsPerCap + 1;
        for (var ring = 0; ring < lastRing; ring++)
        {
            if (ring == RingsPerCap && halfHeight == 0f)
                continue;
            for (var side = 0; side < Sides; side++)
            {
                if (ring > 0)
                    triangles.Add(new Triangle(Vertex(ring, side), Vertex(ring + 1, side), Vertex(ring, side + 1)));
                if (ring + 1 < lastRing)
                    triangles.Add(new Triangle(Vertex(ring, side + 1), Vertex(ring + 1, side), Vertex(ring + 1, side + 1)));
            }
        }

        // Rings count from the lower pole; the equator comes twice, once for each cap.
        Vector3 Vertex(int ring, int side)
        {
            var isUpper = ring > RingsPerCap;
            var (radius, depth) = float.SinCosPi((isUpper ? ring - 1 : ring) / (2f * RingsPerCap));
            var (sin, cos) = float.SinCosPi(2f * (side % Sides) / Sides);
            return new Vector3(cos * radius, (isUpper ? halfHeight : -halfHeight) - depth, sin * radius);
        }
    }
}
