using System.Numerics;

namespace Engine;

/// <summary>Tests the bounds of all renderers against the frustum planes with SIMD.</summary>
internal static class FrustumCuller
{
    /// <summary>Writes the slots of renderers on these layers that lie at least partly inside all planes.</summary>
    /// <param name="planes">The view.</param>
    /// <param name="layers">A bit for each layer.</param>
    /// <param name="bits">The layer bits of the renderers.</param>
    /// <param name="found">Gets the slots.</param>
    /// <returns>Their number.</returns>
    public static int Find(ReadOnlySpan<Plane> planes, uint layers, uint[] bits, Span<int> found)
    {
        var width = Vector<float>.Count;
        var total = RendererTable.Count;
        var count = 0;
        var zero = Vector<float>.Zero;
        // The arrays' capacity is a power of two, so reading a whole vector never runs past their end.
        for (var first = 0; first < total; first += width)
        {
            var cx = new Vector<float>(RendererTable.CenterX, first);
            var cy = new Vector<float>(RendererTable.CenterY, first);
            var cz = new Vector<float>(RendererTable.CenterZ, first);
            var ex = new Vector<float>(RendererTable.ExtentX, first);
            var ey = new Vector<float>(RendererTable.ExtentY, first);
            var ez = new Vector<float>(RendererTable.ExtentZ, first);
            var outside = Vector<int>.Zero;
            foreach (ref readonly var plane in planes)
            {
                var n = plane.Normal;
                var distance = cx * n.X + cy * n.Y + cz * n.Z + new Vector<float>(plane.D);
                var radius = ex * MathF.Abs(n.X) + ey * MathF.Abs(n.Y) + ez * MathF.Abs(n.Z);
                outside |= Vector.LessThan(distance + radius, zero);
            }
            if (Vector.EqualsAll(outside, Vector<int>.AllBitsSet))
                continue;
            var last = Math.Min(width, total - first);
            for (var i = 0; i < last; i++)
            {
                if (outside[i] == 0 && (bits[first + i] & layers) != 0)
                    found[count++] = first + i;
            }
        }
        return count;
    }
}
