using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// One collide-and-slide step of a capsule. It moves in substeps shorter than its radius; each contact pushes it out and
/// removes the part of its velocity that points into the surface.
/// </summary>
internal ref struct Slide
{
    private const int MaxSubsteps = 64;
    private const int MaxContacts = 8; // per substep: enough for the corner of a room
    private const float Touching = 1e-4f; // metres
    private const float MinWedge = 0.05f; // the sine of the angle between the sides of a corner

    /// <summary>An edge that touches the capsule's round end higher than this normal says is beside it, not below.</summary>
    private const float MinEdgeNormalY = 0.25f;

    private Vector3 groundNormal;

    /// <param name="capsule">The shape at the start.</param>
    /// <param name="velocity">Metres per second.</param>
    /// <param name="time">Seconds.</param>
    /// <param name="self">Colliders on and below it are ignored.</param>
    /// <param name="layerMask">The layers that it collides with.</param>
    /// <param name="minGroundNormalY">
    /// A contact whose normal points up at least this much lifts the capsule and ends its fall instead of deflecting it, and so does the edge
    /// of such a surface.
    /// </param>
    /// <param name="substepRadii">The longest substep, in radii.</param>
    /// <param name="maxPush">How far other characters may push the capsule beyond its own way, in metres.</param>
    public Slide(
        scoped in Capsule capsule, Vector3 velocity, float time, Transform self, int layerMask, float minGroundNormalY = float.PositiveInfinity, float substepRadii = 0.5f,
        float maxPush = float.PositiveInfinity)
    {
        var surfaces = ListPool<Triangle>.Take();
        // Relative to the capsule, floats are precise enough.
        var origin = capsule.A;
        var start = capsule.Moved(-origin);
        var area = capsule.Bounds;
        area.Encapsulate(capsule.Moved(velocity * time).Bounds);
        area.Extents += new Vector3(capsule.Radius); // where contacts may push it
        var surroundings = Physics.CollectTriangles(area, origin, self, layerMask, surfaces);

        Velocity = velocity;
        var way = velocity.Length() * time;
        var substeps = Math.Clamp((int)MathF.Ceiling(way / (capsule.Radius * substepRadii)), 1, MaxSubsteps);
        for (var i = 0; i == 0 || (i < substeps && Velocity.LengthSquared() > 0f); i++)
        {
            Displacement += Velocity * (time / substeps);
            PushOut(surfaces, start, minGroundNormalY);
        }
        if (surfaces.Count > surroundings)
        {
            // Other characters push only so far. Walls, lifts and doors have the last word, so that nobody is pushed into them.
            var length = Displacement.Length();
            if (length > way + maxPush)
                Displacement *= (way + maxPush) / length;
            surfaces.RemoveRange(surroundings, surfaces.Count - surroundings);
            PushOut(surfaces, start, minGroundNormalY);
        }
        ListPool<Triangle>.Return(surfaces);
    }

    /// <summary>From the old position to the new one.</summary>
    public Vector3 Displacement { get; private set; }

    /// <summary>Whether ground has stopped it.</summary>
    public bool HasLanded { get; private set; }

    /// <summary>What is left of the velocity.</summary>
    public Vector3 Velocity { get; private set; }

    private void PushOut(List<Triangle> surfaces, in Capsule start, float minGroundNormalY)
    {
        var (contactNormal, lastNormal) = (Vector3.Zero, Vector3.Zero);
        var oldHeight = start.Moved(Displacement).Middle.Y;
        // After a push down, the ground has the last word.
        for (var contact = 0; contact < MaxContacts || (contact == MaxContacts && contactNormal.Y < 0f); contact++)
        {
            var depth = FindDeepest(surfaces, start.Moved(Displacement), oldHeight, out contactNormal, out var surfaceNormalY);
            if (depth <= Touching)
                break;
            if ((contactNormal.Y > 0f && contactNormal.Y >= minGroundNormalY) || (contactNormal.Y >= MinEdgeNormalY && surfaceNormalY >= minGroundNormalY))
            {
                Displacement += Vector3.UnitY * (depth / contactNormal.Y);
                (Velocity, HasLanded, groundNormal) = (Velocity with { Y = 0f }, true, contactNormal);
                continue;
            }
            // The way out of a corner is along its other side. Straight out, it would go too far, and who keeps driving into the corner would tremble.
            var side = HasLanded && contactNormal.Y < 0f ? groundNormal : Vector3.Dot(contactNormal, lastNormal) > 0f ? lastNormal : Vector3.Zero;
            lastNormal = contactNormal;
            var along = contactNormal - side * Vector3.Dot(contactNormal, side);
            // A substep is too short to lead that far into a corner. Who appears inside several others would be flung away, through walls too.
            if (along.Length() is > MinWedge and var wedge && depth / wedge < start.Radius)
                (contactNormal, depth) = (along / wedge, depth / wedge);
            Displacement += contactNormal * depth;
            Velocity -= contactNormal * MathF.Min(Vector3.Dot(Velocity, contactNormal), 0f);
        }
    }

    /// <param name="surfaces">The triangles near the capsule.</param>
    /// <param name="capsule">The capsule.</param>
    /// <param name="oldHeight">The height of its middle before anything pushed.</param>
    /// <param name="contactNormal">Points from the deepest contact to the capsule.</param>
    /// <param name="surfaceNormalY">How much that surface faces up; where two meet in an edge, the flatter one.</param>
    private static float FindDeepest(List<Triangle> surfaces, in Capsule capsule, float oldHeight, out Vector3 contactNormal, out float surfaceNormalY)
    {
        var deepest = 0f;
        (contactNormal, surfaceNormalY) = (default, 0f);
        var (min, max) = (capsule.Bounds.Min, capsule.Bounds.Max);
        foreach (ref readonly var triangle in CollectionsMarshal.AsSpan(surfaces))
        {
            if (Vector3.GreaterThanAny(triangle.Min, max) || Vector3.LessThanAny(triangle.Max, min))
                continue;
            var depth = capsule.DepthOf(triangle, oldHeight, out var offset);
            if (depth <= 0f || depth < deepest - Touching)
                continue;
            var normalY = Vector3.Cross(triangle.B - triangle.A, triangle.C - triangle.A).Normalized().Y;
            surfaceNormalY = depth > deepest + Touching ? normalY : MathF.Max(surfaceNormalY, normalY);
            if (depth > deepest)
                (deepest, contactNormal) = (depth, offset);
        }
        return deepest;
    }
}
