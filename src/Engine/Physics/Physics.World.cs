using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

// The broad phase, the bodies and the triggers, and how a physics step advances them.
public static partial class Physics
{
    private static readonly ColliderBvh Colliders = new();
    private static readonly List<Collider> Dirty = [];

    /// <summary>The fraction of the present step for which the bodies have moved.</summary>
    private static float movedFraction;

    internal static List<CapsuleBody> Bodies { get; } = [];

    internal static List<TriggerZone> Zones { get; } = [];

    /// <summary>The physics steps since the program's start.</summary>
    internal static long StepCount { get; private set; }

    /// <summary>Queues a new or changed collider; the broad phase is updated before the next query.</summary>
    internal static void MarkDirty(Collider collider) => Dirty.Add(collider);

    internal static void Remove(Collider collider) => Colliders.Remove(collider);

    internal static void Sync()
    {
        for (var i = 0; i < Dirty.Count; i++)
        {
            try
            {
                Dirty[i].Sync(Colliders);
            }
            catch (Exception e)
            {
                Log.Exception(e, Dirty[i]);
            }
        }
        Dirty.Clear();
    }

    internal static void Step(float time)
    {
        Sync();
        StepCount++;
        movedFraction = 0f;
        for (var i = 0; i < Bodies.Count; i++)
        {
            if (!Bodies[i].IsDying)
                Bodies[i].Step(time);
        }
        if (Zones.Count == 0)
            return;
        Sync();
        for (var i = Zones.Count - 1; i >= 0; i--)
        {
            if (i < Zones.Count)
                Zones[i].Update(Colliders);
        }
    }

    /// <summary>Moves the bodies in each frame, and not only in each step, so that they fly evenly however steps and frames fall.</summary>
    /// <param name="fraction">How much of the time to the next step has passed; 1 ahead of that step's callbacks.</param>
    internal static void MoveBodies(float fraction)
    {
        var time = (fraction - movedFraction) * Time.PhysicsStep;
        movedFraction = fraction;
        // Not during a pause. No time may have passed since a step, but what bodies rest on takes effect at once.
        if (Time.DeltaTime <= 0f)
            return;
        for (var i = 0; i < Bodies.Count; i++)
        {
            if (!Bodies[i].IsDying)
                Bodies[i].Move(time);
        }
    }

    /// <summary>Adds the triangles of all solid surfaces in an area, relative to an origin; those of one object and below it are left out.</summary>
    /// <returns>How many of them belong to the surroundings; those of characters come last.</returns>
    internal static int CollectTriangles(in Bounds area, Vector3 origin, Transform self, int layerMask, List<Triangle> found)
    {
        Sync();
        var (near, characters) = (ListPool<Collider>.Take(), ListPool<Triangle>.Take());
        Colliders.Collect(area, near);
        foreach (var collider in near)
        {
            if (collider.IsTrigger || (layerMask >> collider.GameObject.Layer & 1) == 0 || !collider.Bounds.Intersects(area) || collider.Transform.IsChildOf(self))
                continue;
            // Trunks and boulders count as characters, too, and push as gently.
            var isCharacter = collider is CapsuleCollider or SphereCollider || collider.GetComponentInParent<CapsuleBody>() != null;
            var triangles = isCharacter ? characters : found;
            var first = triangles.Count;
            collider.CollectTriangles(collider.ShapeToWorld.Inverse().TransformBounds(area), triangles);
            Triangle.ToWorld(CollectionsMarshal.AsSpan(triangles)[first..], collider.ShapeToWorld, origin);
        }
        var surroundings = found.Count;
        found.AddRange(characters);
        ListPool<Triangle>.Return(characters);
        ListPool<Collider>.Return(near);
        return surroundings;
    }
}
