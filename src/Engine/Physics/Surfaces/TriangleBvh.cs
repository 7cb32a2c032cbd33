/*
 * Answers ray casts and box queries on a fixed set of triangles. The constructor takes the
 * finished tree from TriangleBvhBuilder, and the queries only read it. Both start at node 0 and
 * test eight child boxes at once: Cast keeps its own stack and visits near boxes first, so that an
 * early hit rules out the rest, while Collect recurses into each box that it touches. Boxes are
 * stored relative to the centre, triangles are not, so each query needs its input in both forms.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>An immutable eight-wide bounding volume hierarchy (BVH) over triangles, for ray casts and box queries.</summary>
internal sealed class TriangleBvh
{
    /// <summary>
    /// A visited node frees one slot and fills up to eight, so each level adds at most 7: 36 levels
    /// need 1 + 7 × 36 = 253. A deeper tree could run past the end.
    /// </summary>
    private const int StackSize = 256;

    private readonly BvhNode[] nodes;
    /// <summary>
    /// Ordered so that the triangles of a leaf are neighbours, since a leaf stores just a start and
    /// a number.
    /// </summary>
    private readonly Triangle[] triangles;
    private readonly Vector3 min, max, center;

    /// <param name="vertices">The points that the triangles index.</param>
    /// <param name="indices">Three for each triangle.</param>
    public TriangleBvh(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> indices)
    {
        var builder = new TriangleBvhBuilder(vertices, indices);
        nodes = builder.Nodes;
        triangles = builder.Triangles;
        (min, max, center) = (builder.Min, builder.Max, builder.Center);
    }

    public Bounds Bounds => Bounds.FromMinMax(min, max);

    public int Count => triangles.Length;

    /// <summary>Finds the nearest triangle ahead of the limit that the ray hits from its front.</summary>
    [SkipLocalsInit]
    public bool Cast(in ExactRay ray, double limit, out ExactHit hit)
    {
        hit = default;
        // An empty tree has to leave here, before the root is read.
        if (triangles.Length == 0 || !ray.Intersects(min, max, limit, out var start, out _))
            return false;

        // Boxes are compared as floats. Coordinates are relative to the centre of the tree, distances to where the ray
        // enters it, and boxes are slightly larger than what they hold: so rounding never loses a triangle.
        var near = ray.At(start) - center;
        var (ox, oy, oz) = (Vector256.Create((float)near.X), Vector256.Create((float)near.Y), Vector256.Create((float)near.Z));
        var (ix, iy, iz) = (Inverse(ray.Direction.X), Inverse(ray.Direction.Y), Inverse(ray.Direction.Z));
        // A ray that runs towards lower x enters a box through its upper side. From 5 with
        // direction -1, the box from 2 to 4 is entered at (4 - 5) × -1 = 1 and left at 3.
        var (backX, backY, backZ) = (ray.Direction.X < 0.0, ray.Direction.Y < 0.0, ray.Direction.Z < 0.0);
        var caster = new TriangleCaster(ray, limit);

        // These start out uninitialized because of SkipLocalsInit, so only slots below depth may
        // be read.
        Span<int> contents = stackalloc int[StackSize];
        Span<float> entries = stackalloc float[StackSize];
        Span<float> found = stackalloc float[BvhNode.Width];
        contents[0] = 0;
        entries[0] = 0f;
        var depth = 1;
        // Measured from start, as the entries are, so that the two can be compared.
        var end = (float)(caster.Limit - start);
        while (depth > 0)
        {
            depth--;
            // A hit found since the push may have ruled this box out. The search goes on, because
            // the stack is sorted only among siblings: with an end of 4, a child at 5 can lie
            // above an uncle at 3.
            if (entries[depth] > end)
                continue;
            var content = contents[depth];
            if (content < 0)
            {
                // Three triangles from number 20 on are stored as ~(20 × 8 + 2) = -163; the
                // complement 162 gives back 162 >> 3 = 20 and (162 & 7) + 1 = 3.
                var leaf = ~content;
                foreach (ref readonly var triangle in triangles.AsSpan(leaf >> 3, (leaf & 7) + 1))
                    caster.Cast(in triangle);
                end = (float)(caster.Limit - start);
                continue;
            }
            ref var box = ref nodes[content];
            var entry = Vector256.Max(
                Vector256.Max(((backX ? box.MaxX : box.MinX) - ox) * ix, ((backY ? box.MaxY : box.MinY) - oy) * iy),
                Vector256.Max(((backZ ? box.MaxZ : box.MinZ) - oz) * iz, Vector256<float>.Zero));
            var exit = Vector256.Min(
                Vector256.Min(((backX ? box.MinX : box.MaxX) - ox) * ix, ((backY ? box.MinY : box.MaxY) - oy) * iy),
                Vector256.Min(((backZ ? box.MinZ : box.MaxZ) - oz) * iz, Vector256.Create(end)));
            // Bit i stands for child i. An empty child has its entry at +∞ and its exit at -∞, so
            // its bit stays 0.
            var hits = Vector256.LessThanOrEqual(entry, exit).ExtractMostSignificantBits();
            if (hits == 0)
                continue;
            entry.CopyTo(found);
            // The nearest box ends up on top.
            for (var bottom = depth; hits != 0; hits &= hits - 1)
            {
                var child = BitOperations.TrailingZeroCount(hits);
                var distance = found[child];
                var slot = depth++;
                // Insertion sort, which stops at bottom to leave older entries alone. Distances 2,
                // 5 and 3 end up as 5, 3, 2, with 2 popped first.
                for (; slot > bottom && entries[slot - 1] < distance; slot--)
                {
                    entries[slot] = entries[slot - 1];
                    contents[slot] = contents[slot - 1];
                }
                entries[slot] = distance;
                contents[slot] = box.Content.GetElement(child);
            }
        }
        if (!caster.HasHit)
            return false;
        hit = caster.Result();
        return true;
    }

    /// <summary>Adds all triangles whose boxes touch this one.</summary>
    public void Collect(in Bounds area, List<Triangle> found)
    {
        if (triangles.Length > 0)
            Collect(0, new Bounds(area.Center - center, area.Extents), area, found);
    }

    private void Collect(int index, in Bounds centered, in Bounds area, List<Triangle> found)
    {
        ref var box = ref nodes[index];
        var (min, max) = (centered.Min, centered.Max);
        // Boxes that share just a face count as touching.
        var touching = Vector256.LessThanOrEqual(box.MinX, Vector256.Create(max.X)) & Vector256.GreaterThanOrEqual(box.MaxX, Vector256.Create(min.X)) &
            Vector256.LessThanOrEqual(box.MinY, Vector256.Create(max.Y)) & Vector256.GreaterThanOrEqual(box.MaxY, Vector256.Create(min.Y)) &
            Vector256.LessThanOrEqual(box.MinZ, Vector256.Create(max.Z)) & Vector256.GreaterThanOrEqual(box.MaxZ, Vector256.Create(min.Z));
        for (var hits = touching.ExtractMostSignificantBits(); hits != 0; hits &= hits - 1)
        {
            var content = box.Content.GetElement(BitOperations.TrailingZeroCount(hits));
            if (content >= 0)
            {
                Collect(content, centered, area, found);
                continue;
            }
            var leaf = ~content;
            foreach (ref readonly var triangle in triangles.AsSpan(leaf >> 3, (leaf & 7) + 1))
            {
                // The leaf's box covers all its triangles together, so each is tested again by
                // itself, in uncentred coordinates.
                if (Bounds.FromMinMax(triangle.Min, triangle.Max).Intersects(area))
                    found.Add(triangle);
            }
        }
    }

    private static Vector256<float> Inverse(double direction)
    {
        // Finite, so that 0 times it is still 0.
        var inverse = (float)Math.Min(1.0 / Math.Abs(direction), 1e30);
        // Uses the same comparison as the back flags in Cast, so sign and chosen side agree; -0
        // counts as positive in both.
        return Vector256.Create(direction < 0.0 ? -inverse : inverse);
    }
}
