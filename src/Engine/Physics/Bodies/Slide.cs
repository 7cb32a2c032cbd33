using System.Numerics;

namespace Engine;

/// <summary>
/// One step of a capsule among the surfaces around it. It goes in stretches shorter than its radius; whatever it then
/// touches pushes it out and takes the part of its velocity that leads inwards.
/// </summary>
internal readonly ref struct Slide
{
    private const int MostStretches = 64;
    private const int MostContacts = 8; // of one stretch: enough for the corner of a room
    private const float Touching = 1e-4f; // metres

    public Slide(in Capsule capsule, Vector3 velocity, float time, Transform self)
    {
        var surfaces = ListPool<Triangle>.Take();
        // Counted from the capsule's own place, floats are exact enough.
        var origin = capsule.A;
        var start = capsule.Moved(-origin);
        var area = capsule.Bounds;
        area.Encapsulate(capsule.Moved(velocity * time).Bounds);
        area.Extents += new Vector3(capsule.Radius); // where contacts may push it
        Physics.CollectTriangles(area, origin, self, surfaces);

        Velocity = velocity;
        var stretches = Math.Clamp((int)MathF.Ceiling(velocity.Length() * time / (capsule.Radius * 0.5f)), 1, MostStretches);
        for (var i = 0; i < stretches; i++)
        {
            Way += Velocity * (time / stretches);
            for (var contact = 0; contact < MostContacts && FindDeepest(surfaces, start.Moved(Way), out var wayOut) is > Touching and var depth; contact++)
            {
                Way += wayOut * depth;
                Velocity -= wayOut * MathF.Min(Vector3.Dot(Velocity, wayOut), 0f);
            }
        }
        ListPool<Triangle>.Return(surfaces);
    }

    /// <summary>From the old place to the new one.</summary>
    public Vector3 Way { get; }

    /// <summary>What is left of the velocity.</summary>
    public Vector3 Velocity { get; }

    private static float FindDeepest(List<Triangle> surfaces, in Capsule capsule, out Vector3 wayOut)
    {
        var deepest = 0f;
        wayOut = default;
        foreach (var triangle in surfaces)
        {
            var depth = capsule.DepthOf(triangle, out var way);
            if (depth > deepest)
                (deepest, wayOut) = (depth, way);
        }
        return deepest;
    }
}
